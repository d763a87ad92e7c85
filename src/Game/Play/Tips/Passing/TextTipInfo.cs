/*
 * Content of a plain text tip, which CommonTipsPanel shows with TextTipWidget.
 */
namespace Veyra.Play.Tips;

public sealed class TextTipInfo : CommonTipBase
{
    public string? tip;
}
