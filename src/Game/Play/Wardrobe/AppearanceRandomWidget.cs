/*
 * Asks the player about a randomly made look, with one set of texts for outfits and one for the
 * character itself. Ask only changes the labels. The buttons are wired once in OnCreate and just
 * send wardrobe events, so the listeners of those events do the actual work.
 */
namespace Veyra.Play.Wardrobe;

/// <summary>Shows a random character. The player can accept it, get another one, or edit it.</summary>
public sealed class AppearanceRandomWidget : UIWidget<AppearanceRandomWidgetView>
{
    public void Ask(bool isOfClothes)
    {
        View.questionLabel.Text = isOfClothes ? "#穿这一身去城里？" : "#这就是你吗？";
        View.hintLabel.Text = isOfClothes ? "#城市就在门外。换一身，或者一件一件自己挑。" : "#城市在等你。换一个样子，或者亲手决定每一处。";
        View.startLabelLabelPro.value = isOfClothes ? "#出发" : "#就是我";
    }

    protected override Task OnCreate()
    {
        View.startButton.onClick = static () => EventManager.SendEvent(WardrobeEvents.RoleCreatePressNext);
        View.randomButton.onClick = static () => EventManager.SendEvent(WardrobeEvents.RoleCreatePressRandomLook);
        View.customizeButton.onClick = static () => EventManager.SendEvent(WardrobeEvents.RoleCreatePressCustomLook);
        return Task.CompletedTask;
    }
}
