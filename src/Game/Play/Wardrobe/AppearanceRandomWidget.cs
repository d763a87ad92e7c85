namespace Veyra.Play.Wardrobe;

/// Somebody by chance: he may stay, give way to another, or be made by hand.
public sealed class AppearanceRandomWidget : UIWidget<AppearanceRandomWidgetView>
{
    protected override Task OnCreate()
    {
        View.startButton.onClick = static () => EventManager.SendEvent(WardrobeEvents.RoleCreatePressNext);
        View.randomButton.onClick = static () => EventManager.SendEvent(WardrobeEvents.RoleCreatePressRandomLook);
        View.customizeButton.onClick = static () => EventManager.SendEvent(WardrobeEvents.RoleCreatePressCustomLook);
        return Task.CompletedTask;
    }
}
