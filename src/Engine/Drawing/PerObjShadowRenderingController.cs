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
        Clear();
        Object.GetAllInChildren(renderers, includeInactive: true);
        foreach (var renderer in renderers)
            renderer.ShadowOwner = this;
    }

    /// <summary>
    /// Removes renderers that were taken off the object, such as a lost door. They would stretch its shadow tile, and cast ordinary shadows
    /// instead.
    /// </summary>
    internal void ForgetLostParts()
    {
        for (var i = renderers.Count - 1; i >= 0; i--)
            if (!IsPart(renderers[i]))
            {
                Disown(renderers[i]);
                renderers.RemoveAt(i);
            }
    }

    protected override void OnEnable()
    {
        Running.Add(this);
        UpdateRendererList();
    }

    protected override void OnDisable()
    {
        Running.Remove(this);
        Clear();
    }

    void Clear()
    {
        foreach (var renderer in renderers)
            Disown(renderer);
        renderers.Clear();
    }

    bool IsPart(MeshRenderer renderer)
    {
        var whole = Transform;
        var at = renderer.Transform;
        while (at is not null && !ReferenceEquals(at, whole))
            at = at.Parent;
        return at is not null;
    }

    /// <summary>Gives up a renderer, unless it already belongs to another person or car.</summary>
    void Disown(MeshRenderer renderer)
    {
        if (renderer.ShadowOwner == this)
            renderer.ShadowOwner = null;
    }
}
