using Engine.Drawing;

namespace Veyra.World.Player;

/// <summary>Hides a character's body and everything attached to it while at least one caller wants it hidden.</summary>
public sealed class HiddenBody(Engine.SceneObject body)
{
    readonly HashSet<object> hiders = [];
    readonly List<Component> hidden = [];
    readonly List<MeshRenderer> renderers = [];
    readonly List<Particles> fumes = [];
    readonly List<StandsOnGround> shadows = [];

    /// <summary>Sets or removes one caller's wish to hide the body. Repeated calls have no effect.</summary>
    public void Set(object hider, bool isHidden)
    {
        if (!(isHidden ? hiders.Add(hider) : hiders.Remove(hider)))
            return;
        Refresh();
        if (hiders.Count > 0)
            return;
        foreach (var part in hidden)
            part.Alive()?.IsEnabled = true;
        hidden.Clear();
    }

    /// <summary>Hides parts that have been added since, such as new clothes or held items. Called once per frame.</summary>
    public void Refresh()
    {
        if (hiders.Count == 0)
            return;
        renderers.Clear();
        body.GetAllInChildren(renderers);
        foreach (var renderer in renderers)
            Hide(renderer);
        // Steam and smoke of held items have to be hidden as well.
        fumes.Clear();
        body.GetAllInChildren(fumes);
        foreach (var fume in fumes)
            Hide(fume);
        shadows.Clear();
        body.GetAllInChildren(shadows);
        foreach (var shadow in shadows)
            Hide(shadow);
    }

    void Hide(Component part)
    {
        if (!part.IsEnabled)
            return;
        part.IsEnabled = false;
        if (!hidden.Contains(part))
            hidden.Add(part);
    }
}
