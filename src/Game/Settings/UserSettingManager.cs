/*
 * Loads the player's settings at the start, gives each of the four controls its part and writes
 * the whole as JSON into one preference. OnInit finds the latest version before it loads, since
 * Load accepts stored settings of that version only and otherwise makes default ones. Apply and
 * Undo go through the four controls. The static members reach the manager through p_instance, so
 * it must exist before they are used.
 */
using System.Text.Json;
using Engine;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.Monitoring;
using Veyra.Gameplay.Config;
using Veyra.MLogRuntime;

namespace Veyra.Gameplay.Modules.UserSettings;

/// Keeps the player's settings from start to start and puts them into effect.
public sealed class UserSettingManager : BaseManager<UserSettingManager>
{
    const string Preference = "UserSetting";

    /// <summary>
    /// Setting types such as UserSettingGame have public fields, which the serializer passes over
    /// by default. Without this their values would be missing from the text.
    /// </summary>
    static readonly JsonSerializerOptions format = new() { IncludeFields = true };

    readonly UserGraphicsSettingControl _graphicsControl = new();
    readonly UserAudioSettingControl _audioControl = new();
    readonly UserGameSettingControl _gameControl = new();
    readonly UserControlSettingControl _controlControl = new();
    /// <summary>
    /// Null until Load has read or made the settings, in spite of its type; OnShutdown checks for
    /// that.
    /// </summary>
    UserSetting _setting = null!;
    string _latestSettingVersion = "";

    public static string LatestSettingVersion => p_instance!._latestSettingVersion;

    public static UserGraphicsSettingControl GraphicsControl => p_instance!._graphicsControl;

    public static UserAudioSettingControl AudioControl => p_instance!._audioControl;

    public static UserGameSettingControl GameControl => p_instance!._gameControl;

    public static UserControlSettingControl ControlControl => p_instance!._controlControl;

    public static void Save() => p_instance!.SaveSetting();

    /// All that is being tried out holds from now on.
    public static void Apply()
    {
        // The parts come first and Save last, or the text written would still have the values from
        // before.
        GraphicsControl.Apply();
        AudioControl.Apply();
        GameControl.Apply();
        ControlControl.Apply();
        Save();
    }

    public void Undo()
    {
        _graphicsControl.Undo();
        _audioControl.Undo();
        _gameControl.Undo();
        _controlControl.Undo();
    }

    public bool IsDirty() => _graphicsControl.IsDirty() || _audioControl.IsDirty() || _gameControl.IsDirty() || _controlControl.IsDirty();

    protected override async Task OnInit()
    {
        // Taken from the row with the highest key, whatever the order of the rows. A row that is
        // null gives an empty version.
        _latestSettingVersion = ConfigLoader.UserSettingVersionMap.MaxBy(static row => row.Key).Value?.version ?? "";
        MLog.Info?.Log(LogModule.Setting + "Latest setting version: " + _latestSettingVersion);
        await Load();
    }

    /// A start that fails may end it before it has read anything.
    protected override void OnShutdown()
    {
        if (_setting != null)
            SaveSetting();
    }

    /// Reads and writes off the main thread: the first time, code is compiled for each type of setting.
    async Task Load()
    {
        var text = PlayerPrefsUtil.GetStringValue(Preference, "");
        // Only the JSON work is handed to another thread; the preferences are read before it and
        // written after it. Missing text, damaged text and another version all lead to the
        // defaults, so settings of an older version are replaced, not converted.
        if (await Task.Run(() => Read(text)) is { } stored && stored.version == _latestSettingVersion)
            _setting = stored;
        else
        {
            _setting = new UserSetting
            {
                graphicsSetting = UserSettingGraphics.Default(_graphicsControl.Resolutions),
                controlSetting = UserSettingControl.Default(),
                gameSetting = UserSettingGame.Default(),
                audioSetting = UserSettingAudio.Default(),
            };
            // Stored at once, so the next start finds settings of this version even if this run
            // ends without a save.
            PlayerPrefsUtil.SetStringValue(Preference, await Task.Run(Write));
            Trace.PostEvent("DefaultUserGraphicsSetting", attributes: new Dictionary<string, string>
            {
                ["presetQuality"] = $"{_setting.graphicsSetting.presetQuality}", ["deviceModel"] = DeviceInfo.GraphicsCard,
            });
        }
        // Each control needs its part before ApplyWhenLoad, which works on the settings given to
        // it here.
        _graphicsControl.AllocateSetting(_setting.graphicsSetting);
        _controlControl.AllocateSetting(_setting.controlSetting);
        _gameControl.AllocateSetting(_setting.gameSetting);
        _audioControl.AllocateSetting(_setting.audioSetting);
        // Graphics adopts the state of the window, and sound sends its volumes out. The other two
        // controls have nothing to do at this point.
        _graphicsControl.ApplyWhenLoad();
        _audioControl.ApplyWhenLoad();
    }

    /// Null for what can't be read: damaged settings must not keep the game from starting.
    static UserSetting? Read(string text)
    {
        // Nothing stored is no damage, so it returns before the parser could fail and log a
        // warning.
        if (text == "")
            return null;
        try
        {
            return JsonSerializer.Deserialize<UserSetting>(text, format);
        }
        catch (JsonException exception)
        {
            MLog.Warning?.Log(LogModule.Setting + "The stored settings can't be read and begin anew: " + exception.Message);
            return null;
        }
    }

    void SaveSetting() => PlayerPrefsUtil.SetStringValue(Preference, Write());

    string Write()
    {
        // Set with each write, so the text carries the version that Load compares. Without it the
        // settings would be dropped at the next start.
        _setting.version = _latestSettingVersion;
        return JsonSerializer.Serialize(_setting, format);
    }
}
