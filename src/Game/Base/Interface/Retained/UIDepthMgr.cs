/*
 * Keeps a list of panels for each layer and derives SortOrder from the place in it, so each change
 * recounts the layer.
 */
namespace RUI;

/// <summary>Calculates the drawing order of panels: 1000 for each layer and 20 for each panel in it.</summary>
public sealed class UIDepthMgr
{
    const int PerLayer = 1000, PerPanel = 20;

    readonly Dictionary<PanelLayer, List<PanelBase>> depthPanelMap = [];

    public void SetUIDepth(PanelBase panel)
    {
        if (!depthPanelMap.TryGetValue(panel.Layer, out var all))
            depthPanelMap[panel.Layer] = all = [];
        if (!all.Contains(panel))
            all.Add(panel);
        Count(panel.Layer);
        panel.Element.BringToFront();
    }

    public void RemoveUIDepth(PanelBase panel)
    {
        if (depthPanelMap.GetValueOrDefault(panel.Layer)?.Remove(panel) == true)
            Count(panel.Layer);
    }

    void Count(PanelLayer layer)
    {
        // The third panel in SystemLayer gets 1 * 1000 + 20 * 2 = 1040. From the 51st panel on,
        // numbers would reach into the next layer.
        foreach (var (i, panel) in depthPanelMap[layer].Index())
            panel.SortOrder = (int)layer * PerLayer + PerPanel * i;
    }
}
