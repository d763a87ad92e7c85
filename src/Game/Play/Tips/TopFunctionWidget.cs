/*
 * Shows one menu entry as an icon button and opens what belongs to its type. SetMenuInfo stores
 * the type and starts loading the icon without waiting for it. OnClick reads the type at the
 * moment of the click, so the button works before the icon has arrived.
 */
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Tips;

/// <summary>A button in the row at the top: phone, map, career or settings.</summary>
public sealed class TopFunctionWidget : UIWidget<TopFunctionWidgetView>
{
    ConfigEnum.HudMenuType type;

    public void SetMenuInfo(HudMenu info)
    {
        type = info.type;
        ShowIcon(info.icon).Forget();
    }

    protected override Task OnCreate()
    {
        View.topFunctionButton.onClick += OnClick;
        return Task.CompletedTask;
    }

    async Task ShowIcon(string path)
    {
        // The view can go away during the load, so HasView is checked after it. Without a texture
        // the old picture stays.
        if (await LoaderManager.LoadAssetAsync<Engine.Drawing.Texture>(path) is { } icon && HasView)
            View.topFunctionIconImage.Style.BackgroundImage = new TexturePicture(icon);
    }

    void OnClick()
    {
        // The settings panel is opened directly, the others through input events. Other types do
        // nothing.
        switch (type)
        {
            case ConfigEnum.HudMenuType.Phone:
                InputManager.InputEvent.SendEvent(InputEventId.OpenPhone);
                break;
            case ConfigEnum.HudMenuType.Map:
                InputManager.InputEvent.SendEvent(InputEventId.OpenMap);
                break;
            case ConfigEnum.HudMenuType.Player:
                InputManager.InputEvent.SendEvent(InputEventId.OpenAttribute);
                break;
            case ConfigEnum.HudMenuType.Setting:
                UIManager.Open<SettingsPanel>().Forget();
                break;
        }
    }
}
