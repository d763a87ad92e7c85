namespace Veyra.Base.Interface;

/// Where the files of the interface lie.
public static class UIPath
{
    public const string UIInfoPath = "UI/PanelSettings/UIInfo.json";

    /// Touch screens have the same documents; Touch.css lays them out for thumbs.
    internal static string Of(string folder, string name, string rest) => $"UI/Group_PC/{folder}/{name}{rest}";
}
