namespace Veyra.Play.Tips;

interface ICommonTipWidget
{
    /// False when it shows another kind of tip.
    bool Show(CommonTipBase info);
}
