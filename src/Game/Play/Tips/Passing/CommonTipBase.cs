namespace Veyra.Play.Tips;

/// A note that doesn't get in the player's way. Shown again under the same id, it takes the place of the first.
public abstract class CommonTipBase
{
    public CommonTipPositionType PosType { get; set; }

    public ToastType ToastType { get; set; }

    /// In seconds; 0 or less stays until it is hidden by its id.
    public float ShowTime { get; set; } = -1;

    /// Who gives none finds here the one that was chosen.
    public string? TipId { get; set; }
}
