/*
 * Brings up the managers that the game's screens need, one after another. Each is awaited before
 * the next is made, so a manager can rely on those above it. GamePicture awaits Start before it
 * opens its screen.
 */
using Engine.Assets;
using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Config;

namespace PicturesTests;

/// <summary>Starts the game's interface with its managers, but without a city, a server or a player.</summary>
static class GameInterface
{
    internal static async Task Start(string content)
    {
        // The content is opened before the managers, which are created on top of it.
        AssetStore.Open("Content", new ContentFolder(content));
        Define.projectType = EProjectType.Bundle;
        Tags.AddFrom(typeof(UIManager).Assembly);
        ManagerCenter.CreateInstance();
        await LoaderManager.CreateInstance();
        ConfigCenter.Init();
        await UIManager.CreateInstance();
        await LocalizationManager.CreateInstance();
        // The language is set once its manager exists and before the interface tools below are
        // created.
        LocalizationManager.SetGameLanguage(PlayHud.Language);
        ControlHooks.Bind();
        await MuiTool.CreateInstance();
        await MuiPanelOpenTool.CreateInstance();
        await Tween.CreateInstance();
        await InputManager.CreateInstance();
        await CursorManager.CreateInstance();
        await DeviceQualitySettings.CreateInstance();
        await UserSettingManager.CreateInstance();
        await PopupManager.CreateInstance();
        await NetTipManager.CreateInstance();
        await AvatarManager.CreateInstance();
        await MuiModelTool.CreateInstance();
    }
}
