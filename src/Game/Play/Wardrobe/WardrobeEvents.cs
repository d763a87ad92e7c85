using Veyra.Config;
using Gender = Veyra.Config.ConfigEnum.Gender;

namespace Veyra.Play.Wardrobe;

/// What is chosen on the screens for looks, and how far a new role is.
public static class WardrobeEvents
{
    public static readonly Event SalonStoreUnlocked = new("SalonStoreUnlocked");
    public static readonly Event OwnClothingChanged = new("OwnClothingChanged");
    public static readonly Event RoleCreatePressNext = new("RoleCreatePressNext");
    public static readonly Event RoleCreatePressRandomLook = new("RoleCreatePressRandomLook");
    public static readonly Event RoleCreatePressCustomLook = new("RoleCreatePressCustomLook");

    /// A part was clicked: its place in the list, and the part.
    public static readonly Event<int, AvatarPart> RoleCreateSwitchAppearance = new("RoleCreateSwitchAppearance");

    /// The body that is wanted, and what is to be done as soon as the change begins.
    public static readonly Event<Gender, Action> SwitchGender = new("SwitchGender");

    public static readonly Event RoleCreateFaceFinished = new("RoleCreateFaceFinished");
    public static readonly Event RoleCreateProfileUiEnd = new("RoleCreateProfileUiEnd");
    public static readonly Event RoleCreateClothesFinished = new("RoleCreateClothesFinished");
    public static readonly Event RoleCreateSkipCutScene = new("RoleCreateSkipCutScene");
}
