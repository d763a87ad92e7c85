namespace Veyra.Play.Tips;

interface ICommonTipWidget
{
    /// <summary>Shows a tip. Returns false if it is of another kind.</summary>
    bool Show(CommonTipBase info);
}
