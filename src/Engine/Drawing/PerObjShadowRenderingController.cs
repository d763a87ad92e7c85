namespace Engine.Drawing;

/// <summary>Gives a person or car an exact shadow while it is one of the most important ones in view.</summary>
public sealed class PerObjShadowRenderingController : Component
{
    internal static readonly List<PerObjShadowRenderingController> Running = [];

    readonly List<MeshRenderer> renderers = [];

    public bool IsCastingShadow { get; set; } = true;

    internal List<MeshRenderer> Renderers => renderers;

    /// <summary>Updates the list of renderers. Call it after clothes or other parts were added or removed.</summary>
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
