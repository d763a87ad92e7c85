using Engine.Drawing;

namespace Veyra.World.Player;

/// Somebody's body and all that he carries, while there is anybody who doesn't want it in the picture.
public sealed class HiddenBody(Engine.SceneObject body)
{
    readonly HashSet<object> hiders = [];
    readonly List<Component> hidden = [];
    readonly List<MeshRenderer> renderers = [];
    readonly List<Particles> fumes = [];

    /// Each speaks for himself, as often as he likes: the body is seen when nobody is left.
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

    /// Once a frame: he may have put something on, or taken it into his hand.
    public void Refresh()
    {
        if (hiders.Count == 0)
            return;
        renderers.Clear();
        body.GetAllInChildren(renderers);
        foreach (var renderer in renderers)
            Hide(renderer);
        // Hot coffee steams.
        fumes.Clear();
        body.GetAllInChildren(fumes);
        foreach (var fume in fumes)
            Hide(fume);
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
