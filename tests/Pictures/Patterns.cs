using Engine.Interface;

namespace PicturesTests;

/// <summary>The patterns that many screens share: tab bar, list with detail, and shop grid.</summary>
public class Patterns : InterfacePicture
{
    protected override void Build()
    {
        ShowBoxes();
        Show(new Veyra.Base.Interface.MBlurElement(), 0, 0, 1920, 1080);
        PlacePattern("TabBar", 0, 0, 1920, 112);
        PlacePattern("ListWithDetail", 64, 148);
        PlacePattern("ShopGrid", 1128, 148, 728);
    }
}
