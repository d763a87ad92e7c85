/*
 * Builds file paths by platform: on mobile, "Hud", "Map" and ".uxml" give
 * "UI/Group_Mobile/Hud/Map.uxml"; other platforms use Group_PC.
 */
using Veyra.Framework.Core;

namespace Veyra.Framework.UI;

/// Where the files of the interface lie.
public static class UIPath
{
    public const string UIInfoPath = "UI/PanelSettings/UIInfo.json";

    internal static string Of(string folder, string name, string rest) =>
        $"{(Define.platformType == EPlatformType.Mobile ? "UI/Group_Mobile/" : "UI/Group_PC/")}{folder}/{name}{rest}";
}
