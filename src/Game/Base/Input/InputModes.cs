/*
 * Supplies the strings that InputMode.Apply reads when InputManager rebuilds its stack of modes. A
 * rebuild begins with the states of the mode below, so a string starting with "-*" replaces that
 * situation, apart from VoiceTalk, while one without it changes only what it names. Entries apply
 * from left to right, so a whole map must come before its exceptions. Exactly one space separates
 * them, since an empty entry would fail at its first character, and the names must match those in
 * the controls.
 */
namespace Veyra.Base.Input;

// All input modes in one table: each class names a situation and the actions that the player has in it. "+Map" or "+Map/Action" enables
// actions, "-" disables them, and "*" stands for all except "VoiceTalk": players can speak in every situation. While somebody writes, no
// key is an action anyway. If an action is mentioned twice, the last entry applies.

public sealed class AdPocketMode() : InputMode("-UIOperation/OpenPhone +Dungeon/ESC");
public sealed class AdsMode() : InputMode("-Phone -PlayerMovement/Jump");
public sealed class AlbumMode() : InputMode("-* +Photography/Esc +Photography/Delete");
public sealed class AlbumPhotoMode() : InputMode("-* +Photography/Esc +Photography/F +Photography/Delete");
public sealed class ArrestMode() : InputMode("-* +Cursor");
public sealed class BuildingInputMode() : InputMode("-* +Building +CameraInput +PlayerMovement");
public sealed class CareerUiMode() : InputMode("-* +CommomUIOperation +UIOperation/OpenCareer +Cursor");
/// <summary>
/// Adds the tilt keys that GetSurfTilt reads. Movement and camera aren't mentioned, so they stay as
/// in the mode below.
/// </summary>
public sealed class CarSurfMode()
    : InputMode("-UIOperation/OpenWeaponWheel -PlayerAction/Interact -PlayerAction/Attack -PlayerAction/Aim +CarSurf");
public sealed class ChatMode() : InputMode("-* +Chat");
public sealed class CommonInteractMode() : InputMode("-* +CameraInput");
/// <summary>
/// Not sealed, because GarageUiMode inherits its actions.
/// </summary>
public class CommonUiMode() : InputMode("-* +CommomUIOperation +Cursor");
/// <summary>
/// Switches CommomUIOperation and UIOperation off as a whole, then single actions on again; in the
/// reverse order, ESC, Enter and OpenMap would end up disabled. CameraInput isn't mentioned and
/// stays as it was.
/// </summary>
public sealed class CutsceneMode()
    : InputMode("-PlayerAction -PlayerMovement -Dungeon -CommomUIOperation -UIOperation +CommomUIOperation/ESC "
        + "+CommomUIOperation/Enter +UIOperation/OpenMap +Login/SkipCutscene");
public sealed class DefaultInputMode() : InputMode("-* +PlayerMovement");
/// <summary>
/// Forms the base of the stack: OnInit enters it, and ResetToDefaultMode puts a new one at index 0.
/// Without a mode below, each action starts disabled, so "+*" has to enable them, and VoiceTalk
/// needs its own entry because "*" skips it. The maps removed here stay off until a mode above adds
/// them, as VehicleMode does with Vehicle.
/// </summary>
public sealed class DefaultMode()
    : InputMode("+* +VoiceTalk -PlayerAction/RepairCar -Vehicle -CarSurf -Map -Login -Popups -GameMaster -Setting -Phone -TeamPanel "
        + "-Dungeon -Chat -LittlePop");
public sealed class DialogueInputMode() : InputMode("-PlayerMovement/Jump -PlayerAction/Attack +Dialogue");
/// <summary>
/// While this is on top, InputManager.IsOff is true, because the cursor and VoiceTalk don't count
/// as control.
/// </summary>
public sealed class DisableAllMode() : InputMode("-* +Cursor");
public sealed class DisableCameraMode() : InputMode("-CameraInput");
public sealed class DungeonMode() : InputMode("+Dungeon/ESC");
public sealed class EnableAllMode() : InputMode("+*");
public sealed class FeedbackUiMode() : InputMode("-* +CommomUIOperation +UIOperation/OpenFeedback +Cursor");
public sealed class FinishMode() : InputMode("-UIOperation");
/// <summary>
/// Has the same actions as CommonUiMode but is a separate mode: InputManager compares exact types,
/// so leaving CommonUiMode doesn't leave this one.
/// </summary>
public sealed class GarageUiMode : CommonUiMode;
public sealed class GiveHoldMode() : InputMode("-* +CameraInput");
public sealed class GmMode() : InputMode("-PlayerAction -PlayerMovement -Vehicle -CameraInput -UIOperation -Phone -Map -Chat +GameMaster");
public sealed class HandheldWheelMode() : InputMode("-* +UIOperation/OpenWeaponWheel +Cursor");
public sealed class HideMode() : InputMode("-* +PlayerMovement +CameraInput +UIOperation");
public sealed class HoldMode() : InputMode("-PlayerAction/Attack +PlayerAction/UseHoldItem");
public sealed class HoldUpModel() : InputMode("-* +PlayerMovement +CameraInput +UIOperation +PlayerAction/Attack");
public sealed class InteractingMode() : InputMode("-* +CameraInput");
public sealed class InteractionMode() : InputMode("-* +CameraInput +Interaction");
public sealed class InventoryUiMode() : InputMode("-* +CommomUIOperation +UIOperation/OpenInventory +Cursor");
/// <summary>
/// The Question level keeps this above screens that open later. Over DisableAllMode, its LittlePop
/// actions work although IsOff remains true.
/// </summary>
public sealed class LittlePopMode() : InputMode("-Interaction/Exit -Dungeon +LittlePop", InputLevel.Question);
public sealed class LockedInMode() : InputMode("-* +LockedIn");
/// <summary>
/// Silences VoiceTalk by name, since "-*" would leave it as it was below.
/// </summary>
public sealed class LoginMode() : InputMode("-* -VoiceTalk");
public sealed class MapMode() : InputMode("-* +Map");
public sealed class MatchReadyMode() : InputMode("+LittlePop", InputLevel.Question);
public sealed class MiniGameMode() : InputMode("-* +MiniGame");
public sealed class NearDeadMode() : InputMode("-* +CameraInput +GameMaster +PlayerMovement +Cursor");
public sealed class PadMode() : InputMode("-* +CommomUIOperation/ESC");
public sealed class PhoneMode() : InputMode(
    "-PlayerAction/Attack -PlayerAction/Aim -PlayerAction/Reload -PlayerAction/Interact -CameraInput -UIOperation +Phone +Cursor");
public sealed class PhotographyMode() : InputMode("-* +Photography");
public sealed class PopupItemMode() : InputMode("-* +CommomUIOperation/ESC");
public sealed class PopupMode() : InputMode("-* +Popups +Cursor");
public sealed class PoseWheelUiMode() : InputMode("-* +PlayerMovement +UIOperation/OpenPoseWheelPanel +Cursor");
public sealed class PunchCardMachineMode()
    : InputMode("-* +CommomUIOperation/ESC +CommomUIOperation/LeftArrow +CommomUIOperation/RightArrow +CommomUIOperation/UpArrow "
    + "+CommomUIOperation/DownArrow +CommomUIOperation/Enter +CommomUIOperation/R");
public sealed class QTEMode() : InputMode("-* +QTE +Cursor");
/// <summary>
/// Keeps the vehicle's controls except Attack and Aim, which must follow "+Vehicle" to be disabled.
/// </summary>
public sealed class RadioWheelMode() : InputMode("-* +Vehicle -Vehicle/Attack -Vehicle/Aim +CommomUIOperation/ESC +Cursor");
/// <summary>
/// Outage is the highest level, so modes entered during the outage go below this one and take
/// effect when it is left. ResetToDefaultMode keeps it even without an owner.
/// </summary>
public sealed class ReconnectMode() : InputMode("-* -VoiceTalk", InputLevel.Outage);
public sealed class RevivalMode() : InputMode("-* +CameraInput +GameMaster +Cursor");
public sealed class RevivalNoMove() : InputMode("-* +CameraInput +Interaction +GameMaster");
public sealed class RoleCreateCutSceneMode() : InputMode("-* +Login/SkipCutscene");
public sealed class SettingMode() : InputMode("-* +Setting");
public sealed class SkillMode() : InputMode("-* +CameraInput");
public sealed class SocialUiMode() : InputMode("-* +CommomUIOperation +UIOperation/OpenRelationship +Cursor");
public sealed class StartScreenMode() : InputMode("+CommomUIOperation/Tab");
public sealed class TeamPanelMode() : InputMode("-* +TeamPanel");
public sealed class TelescopeMode() : InputMode("-* +Telescope");
public sealed class UseHoldMode() : InputMode("-PlayerAction/Attack -PlayerAction/Interact +PlayerAction/UseHoldItem");
public sealed class UseHoldModeNoMove() : InputMode("-PlayerMovement");
public sealed class VehicleEnterStateMode() : InputMode("-PlayerAction");
public sealed class VehicleInAppendixMode() : InputMode("-PlayerAction -PlayerMovement -Vehicle -UIOperation -Phone -Map +CameraInput");
/// <summary>
/// Enables the map from which GetVehicleInputs reads the driver's keys. Disabling PlayerMovement
/// while a movement key is held also cancels that action, which sends a movement of zero, so the
/// player doesn't keep walking.
/// </summary>
public sealed class VehicleMode()
    : InputMode("-PlayerMovement -UIOperation/OpenWeaponWheel -UIOperation/OpenPoseWheelPanel -UIOperation/OpenInventoryByPad "
        + "-UIOperation/OpenGM -PlayerAction/Attack -PlayerAction/Aim +Vehicle");
