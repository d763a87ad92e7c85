using Engine.Assets;
using Engine.Interface;
using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Modules;
using Veyra.Gameplay.Modules.UI;
using Veyra.Gameplay.Modules.UserSettings;
using Veyra.Localization;

namespace PicturesTests;

/// The game's interface with its managers, but without a city, a server or a player.
static class GameInterface
{
    internal static async Task Start(string content)
    {
        AssetStore.Open("Content", new ContentFolder(content));
        Define.projectType = EProjectType.Bundle;
        Tags.AddFrom(typeof(UIManager).Assembly);
        ManagerCenter.CreateInstance();
        await LoaderManager.CreateInstance();
        ConfigCenter.Init();
        await UIManager.CreateInstance();
        await LocalizationManager.CreateInstance();
        LocalizationManager.SetGameLanguage(Define.language);
        ControlHooks.Bind();
        await MuiTool.CreateInstance();
        await InputManager.CreateInstance();
        await CursorManager.CreateInstance();
        await DeviceQualitySettings.CreateInstance();
        await UserSettingManager.CreateInstance();
        await PopupManager.CreateInstance();
        await NetTipManager.CreateInstance();
    }
}
