using Engine.Drawing;
using Engine.Interface;
using Gender = Veyra.Config.ConfigEnum.Gender;

namespace Veyra.Play.Wardrobe;

/// <summary>Shows the identity card of a new character. It closes by itself at the end of its animation.</summary>
public sealed class RoleInformationConfirmPanel : UIPanel<RoleInformationConfirmView>
{
    /// <summary>Prevents closing the panel early.</summary>
    public override bool GoBack() => true;

    public void SetRoleInfo(BodyPartsMap model, Texture photo) => Show(model, photo).Forget();

    async Task Show(BodyPartsMap model, Texture photo)
    {
        View.nameLabel.Written = model.Name;
        View.maleGroup.IsShown = model.Gender == Gender.Male;
        View.femaleGroup.IsShown = model.Gender == Gender.Female;
        View.passIdLabel.Text = $"{RoleManager.user_id:000000}";
        View.playerAvatarImage.Style.BackgroundImage = new TexturePicture(photo);
        InitMotionState();
        AutoPlayMotion();
        await Frame.Delay(GetMaxAutoMotionDuration());
        UIManager.Close(PanelEnum.RoleInformationConfirm).Forget();
        EventManager.SendEvent(WardrobeEvents.RoleCreateProfileUiEnd);
    }
}
