/*
 * Carries one text; TextTipWidget shows null as empty.
 */
namespace Veyra.Gameplay.Modules.UI;

public sealed class TextTipInfo : CommonTipBase
{
    public string? tip;
}
