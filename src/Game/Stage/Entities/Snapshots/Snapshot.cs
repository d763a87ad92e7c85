namespace Veyra.Stage.Entities;

/// Something as it was at a moment. Both times are in seconds.
public interface Snapshot
{
    /// On the sender's clock.
    double remoteTime { get; set; }

    /// When it arrived, on the receiver's.
    double localTime { get; set; }
}
