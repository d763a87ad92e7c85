using static Veyra.Base.Interface.UIEnum;

namespace Veyra.Base.Interface;

/// What the layout index says of a panel.
public struct PanelInfo
{
    public string name;
    public UIRoot root;
    public UILayer layer;
    public UIShowMode showMode;

    /// Within its layer: higher ones lie above.
    public int order;

    public string[]? motions;
    public string[]? particles;
    public string folder;

    public readonly string ViewPath => UIPath.Of(folder, name, ".uxml");
}
