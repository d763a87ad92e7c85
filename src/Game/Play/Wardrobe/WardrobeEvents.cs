using Veyra.Config;
using Gender = Veyra.Config.ConfigEnum.Gender;

namespace Veyra.Play.Wardrobe;

/// <summary>Events of the panels for appearance, and of the creation of a character.</summary>
public static class WardrobeEvents
{
    public static readonly Event SalonStoreUnlocked = new("SalonStoreUnlocked");
    public static readonly Event OwnClothingChanged = new("OwnClothingChanged");
    public static readonly Event RoleCreatePressNext = new("RoleCreatePressNext");
    public static readonly Event RoleCreatePressRandomLook = new("RoleCreatePressRandomLook");
    public static readonly Event RoleCreatePressCustomLook = new("RoleCreatePressCustomLook");

    /// <summary>A part was clicked. The arguments are its index in the list and the part.</summary>
    public static readonly Event<int, AvatarPart> RoleCreateSwitchAppearance = new("RoleCreateSwitchAppearance");

    /// <summary>Another gender was chosen. The second argument must be called when the change begins.</summary>
    public static readonly Event<Gender, Action> SwitchGender = new("SwitchGender");

    public static readonly Event RoleCreateFaceFinished = new("RoleCreateFaceFinished");
    public static readonly Event RoleCreateProfileUiEnd = new("RoleCreateProfileUiEnd");
    public static readonly Event RoleCreateClothesFinished = new("RoleCreateClothesFinished");
    public static readonly Event RoleCreateSkipCutScene = new("RoleCreateSkipCutScene");
}
