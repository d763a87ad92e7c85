namespace Veyra.Play.Controls;

/// Buttons that the player can put where his thumbs are. Their names stand in what he has stored.
public enum KeyType
{
    Reload, Fire_1, AimWeapon, Fire_2, Jump, Dodge, Crouch, HandleWheel, Joystick, Setting, InGameMap, Sound, Mic, PoseWheel, DefaultMap,

    /// The editor's own tools.
    ControlPopup,
}
