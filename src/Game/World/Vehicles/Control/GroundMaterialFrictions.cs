namespace Veyra.World.Vehicles;

/// What tyres do on one kind of ground.
public sealed class GroundMaterialFrictions
{
    /// Of what it may consist.
    public AudioMaterialType[] groundMaterials = [];

    /// Shares of the usual grip, and what is left of them in the rain.
    public float forwardStiffness = 1, sidewaysStiffness = 1, wetStiffness = 1;

    /// From here on it leaves marks, makes noise and throws dirt.
    public float slip = 0.25f;

    /// How much harder than on asphalt it is to roll.
    public float damp = 1;

    public Template? groundParticles;
    public string skidmarkAssetsKey = "";

    /// It flattens tyres.
    public bool deflate;
}
