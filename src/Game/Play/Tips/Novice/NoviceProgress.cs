using System.Text.Json;

namespace Veyra.Play.Tips;

/// <summary>Records which hints for new players the account has completed.</summary>
public sealed class NoviceProgress
{
    public const string SaveProgressKey = "NoviceProgress";

    public bool CharacterMoveTip, GetOffCarTip, StartDriveTip, GetOnCarTip, EnterParkHaloTip, WorkTip;

    static readonly JsonSerializerOptions format = new() { IncludeFields = true };

    static string Key => $"{SaveProgressKey}_{RoleManager.user_id}";

    /// <summary>Loads the record of the present account. Returns an empty one if it is missing or damaged.</summary>
    public static NoviceProgress Load()
    {
        try
        {
            var text = PlayerPrefsUtil.GetStringValue(Key, "");
            return (text == "" ? null : JsonSerializer.Deserialize<NoviceProgress>(text, format)) ?? new();
        }
        catch (JsonException)
        {
            return new();
        }
    }

    public static void Save(NoviceProgress progress) => PlayerPrefsUtil.SetStringValue(Key, JsonSerializer.Serialize(progress, format));
}
