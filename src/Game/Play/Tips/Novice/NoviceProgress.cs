using System.Text.Json;

namespace Veyra.Play.Tips;

/// Which of the first hints an account has had.
public sealed class NoviceProgress
{
    public const string SaveProgressKey = "NoviceProgress";

    public bool CharacterMoveTip, GetOffCarTip, StartDriveTip, GetOnCarTip, EnterParkHaloTip, WorkTip;

    static readonly JsonSerializerOptions format = new() { IncludeFields = true };

    static string Key => $"{SaveProgressKey}_{RoleManager.user_id}";

    /// Whoever has none, or a damaged one, begins anew.
    public static NoviceProgress Load()
    {
        try
        {
            return PlayerPrefsUtil.GetStringValue(Key, "") is { Length: > 0 } text && JsonSerializer.Deserialize<NoviceProgress>(text, format) is { } kept
                ? kept : new();
        }
        catch (JsonException)
        {
            return new();
        }
    }

    public static void Save(NoviceProgress progress) => PlayerPrefsUtil.SetStringValue(Key, JsonSerializer.Serialize(progress, format));
}
