namespace Veyra.World.Vehicles;

/// <summary>Properties of one type of ground for tyres.</summary>
public sealed class GroundMaterialFrictions
{
    /// <summary>Materials that belong to this type.</summary>
    public AudioMaterialType[] groundMaterials = [];

    /// <summary>Factor for the forward grip.</summary>
    public float forwardStiffness = 1;

    /// <summary>Factor for the sideways grip.</summary>
    public float sidewaysStiffness = 1;

    /// <summary>Factor for the grip in all directions when the ground is wet.</summary>
    public float wetStiffness = 1;

    /// <summary>Slip above which a tyre leaves marks, makes a noise and throws dirt.</summary>
    public float slip = 0.25f;

    /// <summary>Rolling resistance, relative to asphalt.</summary>
    public float damp = 1;

    public Template? groundParticles;
    public string skidmarkAssetsKey = "";

    /// <summary>True if the ground flattens tyres.</summary>
    public bool deflate;
}
