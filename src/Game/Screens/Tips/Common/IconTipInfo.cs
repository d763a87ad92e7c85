/*
 * Data for IconTextTipWidget; iconType is PNG unless set.
 */
namespace Veyra.Gameplay.Modules.UI;

public sealed class IconTipInfo : CommonTipBase
{
    public string? tip, icon;
    public ImageType iconType;
}
