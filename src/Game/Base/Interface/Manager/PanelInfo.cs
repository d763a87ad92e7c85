using static Veyra.Base.Interface.UIEnum;

namespace Veyra.Base.Interface;

/// <summary>Description of a panel in the layout index.</summary>
public struct PanelInfo
{
    public string name;
    public UIRoot root;
    public UILayer layer;
    public UIShowMode showMode;

    /// <summary>Order within the layer. Panels with higher numbers are drawn above others.</summary>
    public int order;

    public string[]? motions;
    public string[]? particles;
    public string folder;

    public readonly string ViewPath => UIPath.Of(folder, name, ".uxml");
}
