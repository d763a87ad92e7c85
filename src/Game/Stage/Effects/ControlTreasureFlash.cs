using Engine.Drawing;

namespace Veyra.Stage.Effects;

/// <summary>Makes a treasure shine: while this component is enabled, a band of light moves over the object.</summary>
public sealed class ControlTreasureFlash : Behaviour
{
    readonly List<MeshRenderer> renderers = [];

    protected override void OnEnable() => Shine(true);

    protected override void OnDisable() => Shine(false);

    void Shine(bool isShining)
    {
        Object.GetAllInChildren(renderers);
        var (from, to) = isShining ? (Material.Standard, Material.Treasure) : (Material.Treasure, Material.Standard);
        foreach (var renderer in renderers)
            renderer.Materials = [.. renderer.Materials.Select(material => material == from ? to : material)];
        renderers.Clear();
    }
}
