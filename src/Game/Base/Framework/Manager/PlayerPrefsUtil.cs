/*
 * Wraps the Preferences store in typed getters and setters, and holds the key texts under which
 * shared settings are saved. A getter returns the caller's default through the store, so callers
 * choose the default at each read.
 */
namespace Veyra.Base.Framework;

/// <summary>Reads and writes the player's preferences, and names those that several features share.</summary>
public static class PlayerPrefsUtil
{
    /// <summary>
    /// These texts are the stored keys themselves. Changing one makes reads look under a new key,
    /// so a value saved under the old one is no longer found.
    /// </summary>
    public static readonly string ThirdCameraNormalSense = "ThirdCameraNormalSense";
    public static readonly string ThirdCameraAimSense = "ThirdCameraAimSense";
    public static readonly string ThirdCameraDriveSense = "ThirdCameraDriveSense";
    public static readonly string GyroscopeEnabled = "GyroscopeEnabled";
    public static readonly string GyroscopeSensitivity = "GyroscopeSensitivity";
    public static readonly string PresetQuality = "PresetQuality";
    public static readonly string FrameRate = "FrameRate";
    public static readonly string Language = "Language";
    public static readonly string TouchControls = "TouchControls";
    public static readonly string WorldDynamicInfoStatus = "WorldDynamicInfoStatus";

    public static int GetIntValue(string key, int defaultValue) => Preferences.GetInt(key, defaultValue);

    public static void SetIntValue(string key, int value) => Preferences.SetInt(key, value);

    /// <summary>
    /// Booleans are kept as integers, and the default takes the same route: true becomes 1 and
    /// compares equal to 1. Only 1 reads as true, so a stored 2 gives false.
    /// </summary>
    public static bool GetBoolValue(string key, bool defaultValue) => Preferences.GetInt(key, defaultValue ? 1 : 0) == 1;

    public static void SetBoolValue(string key, bool value) => Preferences.SetInt(key, value ? 1 : 0);

    public static float GetFloatValue(string key, float defaultValue) => Preferences.GetFloat(key, defaultValue);

    public static void SetFloatValue(string key, float value) => Preferences.SetFloat(key, value);

    public static string GetStringValue(string key, string defaultValue) => Preferences.GetString(key, defaultValue);

    public static void SetStringValue(string key, string value) => Preferences.SetString(key, value);
}
