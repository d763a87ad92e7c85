using Engine.Physics;

namespace Veyra.World.Vehicles;

/// What tyres do on one kind of ground.
public sealed class GroundMaterialFrictions
{
    public PhysicsMaterial? groundMaterial;
    public float forwardStiffness = 1, sidewaysStiffness = 1;

    /// From here on it leaves marks, makes noise and throws dirt.
    public float slip = 0.25f;
    public float damp = 1, volume = 1;
    public Template? groundParticles;
    public string skidmarkAssetsKey = "";

    /// It flattens tyres.
    public bool deflate;
}
