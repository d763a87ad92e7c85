namespace Veyra.Play.Controls;

/// <summary>Buttons that the player can move. Their names are part of the saved layout, so don't rename them.</summary>
public enum KeyType
{
    Reload, Fire_1, AimWeapon, Fire_2, Jump, Dodge, Crouch, HandleWheel, Joystick, Setting, InGameMap, Sound, Mic, PoseWheel, DefaultMap,

    /// <summary>The tools of the layout editor itself.</summary>
    ControlPopup,
}
