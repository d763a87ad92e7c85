namespace Veyra.Play.Controls;

/// <summary>Buttons of touch screens that the player can move. Their names are part of the stored layout.</summary>
public enum KeyType
{
    Reload, Fire_1, AimWeapon, Fire_2, Jump, Dodge, Crouch, HandleWheel, Joystick, Setting, InGameMap, Sound, Mic, PoseWheel, DefaultMap,

    /// <summary>The toolbar of the layout editor itself.</summary>
    ControlPopup,
}
