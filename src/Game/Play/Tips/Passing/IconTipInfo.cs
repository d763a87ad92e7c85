/*
 * Content for IconTextTipWidget, where iconType decides how icon is loaded; unset, it is PNG.
 */
namespace Veyra.Play.Tips;

public sealed class IconTipInfo : CommonTipBase
{
    public string? tip, icon;
    public ImageType iconType;
}
