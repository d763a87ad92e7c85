namespace Veyra.Play.Tips;

/// <summary>A short message that doesn't interrupt the player. It replaces a message with the same id.</summary>
public abstract class CommonTipBase
{
    public CommonTipPositionType PosType { get; set; }

    public ToastType ToastType { get; set; }

    /// <summary>Seconds for which the tip is shown. With 0 or less it stays until it is hidden by its id.</summary>
    public float ShowTime { get; set; } = -1;

    /// <summary>The tip's id. If the caller sets none, the panel chooses one and sets it here.</summary>
    public string? TipId { get; set; }
}
