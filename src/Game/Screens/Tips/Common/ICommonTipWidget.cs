namespace Veyra.Gameplay.Modules.UI;

interface ICommonTipWidget
{
    /// False when it shows another kind of tip.
    bool Show(CommonTipBase info);
}
