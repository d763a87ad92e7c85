/*
 * Holds an immutable snapshot of player and device data as text. Trace swaps in a changed copy on
 * each update, so an event already queued keeps the values it was posted with. AddTo writes the
 * snapshot into the fields of events and crash reports.
 */
namespace Veyra.Base.Framework;

/// <summary>Data about the player and the device. It is sent with each event, under the names of these properties.</summary>
public sealed record TraceInfo
{
    public string channelId { get; init; } = "";
    public string appVersion { get; init; } = "";
    /// <summary>
    /// Trace.IsSignedIn treats an empty value as signed out.
    /// </summary>
    public string userId { get; init; } = "";
    public string userName { get; init; } = "";
    public string roleName { get; init; } = "";
    public string userGender { get; init; } = "";
    public string userAge { get; init; } = "";
    public string userPlatform { get; init; } = "";
    public string userOS { get; init; } = "";
    public string userNetwork { get; init; } = "";
    public string ip { get; init; } = "";
    public string userDevice { get; init; } = "";
    public string userDeviceId { get; init; } = "";

    /// <summary>
    /// Existing entries with the same name are overwritten, so these values win over an event's own
    /// attributes. Unset values are written as empty texts.
    /// </summary>
    internal void AddTo(IDictionary<string, string> fields)
    {
        // The key comes from the property's name, so renaming a property also renames the field
        // that is sent.
        fields[nameof(channelId)] = channelId;
        fields[nameof(appVersion)] = appVersion;
        fields[nameof(userId)] = userId;
        fields[nameof(userName)] = userName;
        fields[nameof(roleName)] = roleName;
        fields[nameof(userGender)] = userGender;
        fields[nameof(userAge)] = userAge;
        fields[nameof(userPlatform)] = userPlatform;
        fields[nameof(userOS)] = userOS;
        fields[nameof(userNetwork)] = userNetwork;
        fields[nameof(ip)] = ip;
        fields[nameof(userDevice)] = userDevice;
        fields[nameof(userDeviceId)] = userDeviceId;
    }
}
