using Engine.Drawing;
using Engine.Interface;
using Gender = Veyra.Config.ConfigEnum.Gender;

namespace Veyra.Play.Wardrobe;

/// The pass of a new role. It closes by itself when all of it was seen.
public sealed class RoleInformationConfirmPanel : UIPanel<RoleInformationConfirmView>
{
    /// It stays as long as it takes.
    public override bool GoBack() => true;

    public void SetRoleInfo(BodyPartsMap model, Texture photo) => Show(model, photo).Forget();

    async Task Show(BodyPartsMap model, Texture photo)
    {
        View.nameLabel.Written = model.Name;
        View.maleGroup.Style.Display = model.Gender == Gender.Male ? Display.Flex : Display.None;
        View.femaleGroup.Style.Display = model.Gender == Gender.Female ? Display.Flex : Display.None;
        View.passIdLabel.Text = $"{RoleManager.user_id:000000}";
        View.playerAvatarImage.Style.BackgroundImage = new TexturePicture(photo);
        InitMotionState();
        AutoPlayMotion();
        await Frame.Delay(GetMaxAutoMotionDuration());
        UIManager.Close(PanelEnum.RoleInformationConfirm).Forget();
        EventManager.SendEvent(WardrobeEvents.RoleCreateProfileUiEnd);
    }
}
