namespace Veyra.Stage.Entities;

/// <summary>The state of an object at one moment. Both times are in seconds.</summary>
public interface Snapshot
{
    /// <summary>Time of the snapshot by the sender's clock.</summary>
    double remoteTime { get; set; }

    /// <summary>Time of arrival by the receiver's clock.</summary>
    double localTime { get; set; }
}
