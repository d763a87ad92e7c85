namespace Engine.Drawing;

/// On a person or a car: its shadow is exact while it is one of the few that matter most to the picture.
public sealed class PerObjShadowRenderingController : Component
{
    internal static readonly List<PerObjShadowRenderingController> Running = [];

    readonly List<MeshRenderer> renderers = [];

    public bool IsCastingShadow { get; set; } = true;

    internal List<MeshRenderer> Renderers => renderers;

    /// After something was put on or taken off.
    public void UpdateRendererList()
    {
        Mark(false);
        Object.GetAllInChildren(renderers, includeInactive: true);
        Mark(true);
    }

    protected override void OnEnable()
    {
        Running.Add(this);
        UpdateRendererList();
    }

    protected override void OnDisable()
    {
        Running.Remove(this);
        Mark(false);
    }

    void Mark(bool hasOwn)
    {
        foreach (var renderer in renderers)
            renderer.ShadowOwner = hasOwn ? this : null;
        if (!hasOwn)
            renderers.Clear();
    }
}
