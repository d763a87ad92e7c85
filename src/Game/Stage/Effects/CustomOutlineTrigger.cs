using Engine.Drawing;

namespace Veyra.Stage.Effects;

/// <summary>Gives renderers a coloured outline while the camera is near.</summary>
public class CustomOutlineTrigger : Behaviour
{
    static readonly int color = Property.Id("_OutLineColor"), offset = Property.Id("_OutLineOffset"), scale = Property.Id("_OutLineScale");

    /// <summary>Seconds between two checks of the camera's distance.</summary>
    public const float timeReflashFrequency = 0.8f;

    /// <summary>Distance in metres below which the outline is visible.</summary>
    public float outlineStartDistance = 15;

    /// <summary>Width of the outline. 1 stands for 2.5 cm.</summary>
    public float maxOutlineWeight = 1;

    public Color32 outlineColor = new(255, 255, 255);

    public MeshRenderer?[] rendererAll = [];

    double timeReflash;

    /// <summary>Sets the width of the outline. 0 removes it until the next check of the camera's distance.</summary>
    public void SetOutlineWeight(float weight)
    {
        foreach (var renderer in rendererAll)
            if (renderer.Alive() is { Mesh: { } mesh } outlined)
                outlined.Outline = weight > 0 ? Describe(outlined.Outline ?? new PropertyValues(), mesh.Data.Bounds, weight) : null;
    }

    protected override void Start() => timeReflash = Time.UnscaledNow - timeReflashFrequency;

    protected override void Update()
    {
        if (Time.UnscaledNow - timeReflash < timeReflashFrequency)
            return;
        timeReflash = Time.UnscaledNow;
        if (Camera.Main is { } camera)
            SetOutlineWeight(Vector3.Distance(Transform.Position, camera.Transform.Position) < outlineStartDistance ? maxOutlineWeight : 0);
    }

    protected override void OnDisable() => SetOutlineWeight(0);

    /// <summary>Calculates the outline. The mesh is enlarged by the same length in all directions around its centre.</summary>
    PropertyValues Describe(PropertyValues values, in Bounds bounds, float weight)
    {
        var growth = new Vector3(0.05f * weight) / Vector3.Max(bounds.Size, new Vector3(0.01f));
        values.Set(color, outlineColor);
        values.Set(scale, new Vector4(growth, 0));
        values.Set(offset, new Vector4(-bounds.Center * growth, 0));
        return values;
    }
}
