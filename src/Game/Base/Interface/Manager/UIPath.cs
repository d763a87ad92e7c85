namespace Veyra.Base.Interface;

/// <summary>Paths of the interface's files.</summary>
public static class UIPath
{
    public const string UIInfoPath = "UI/PanelSettings/UIInfo.json";

    /// <summary>Returns the path of a file. Touch screens use the same documents with the layout of Touch.css.</summary>
    internal static string Of(string folder, string name, string rest) => $"UI/Group_PC/{folder}/{name}{rest}";
}
