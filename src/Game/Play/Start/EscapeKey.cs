using Engine.Input;
using Engine.Interface;

namespace Veyra.Play.Start;

/// <summary>Handles Escape: each press undoes or closes whatever the player opened last.</summary>
public static class EscapeKey
{
    /// <summary>
    /// Undoes the last step in a scene outside the game, such as the workshop. Returns false if there is nothing to undo. Null during the
    /// game.
    /// </summary>
    public static Func<bool>? TakeBack { get; set; }

    /// <summary>
    /// Returns whether a scene outside the game may be closed at once. If not, the scene asks the player itself. Null during the game.
    /// </summary>
    public static Func<bool>? MayLeave { get; set; }

    /// <summary>Whether the title screen or the start of the game is shown.</summary>
    static bool IsAtTitle => LaunchManager.GetCurrentState() is null or GameInitialize or WaitingLogin or Login;

    /// <summary>
    /// Handles a press of the key. Called once per frame, before the input actions, which don't see a press that was used here.
    /// </summary>
    public static void Read()
    {
        if (Devices.IsPressed(Key.Escape) && GoBack())
            Devices.Take(Key.Escape);
    }

    /// <summary>Lets the first step that applies use the press. None does while the player loads a scene or is teleported.</summary>
    internal static bool GoBack() => StopTyping() || TakeBack?.Invoke() == true || Decline() || LeaveScreen() || DialogueManager.Leave()
        || LeaveThing() || TakePhone() || Quit();

    /// <summary>
    /// Leaves a text field. If the field is empty or the player uses a gamepad, which can't type, the press also goes on to the next step.
    /// </summary>
    static bool StopTyping()
    {
        if (Focus.Current is not ITyped field)
            return false;
        var isWriting = !field.IsEmpty && Devices.PadInHand == null;
        Focus.Set(null);
        return isWriting;
    }

    static bool Decline() => Update.SplashPopUpsPanel.Decline() || PopupManager.Decline();

    static bool LeaveScreen() => UIManager.IsInit && (IsAtTitle || !InputManager.IsOff) && UIManager.GoBack();

    /// <summary>Leaves an interaction, also before its key game is visible. Once it is, the game handles the key itself.</summary>
    static bool LeaveThing()
    {
        if (!Define.isPlaying || !InputManager.PlayerControls.UIOperation.OpenPhone.IsEnabled
            || PlayerManager.Controller.Alive() is not { FsmComp.CurrentState: NewInteractState } player)
            return false;
        player.FsmComp.ChangeState<MoveState>();
        return true;
    }

    /// <summary>Opens the phone, or the menu where the phone can't be used.</summary>
    static bool TakePhone()
    {
        if (!Define.isPlaying || !InputManager.PlayerControls.UIOperation.OpenPhone.IsEnabled)
            return false;
        InputManager.InputEvent.SendEvent(InputEventId.OpenPhone);
        return true;
    }

    /// <summary>Quits the program, unless the current scene asks the player first. Also called by the window's close button.</summary>
    public static void Close()
    {
        if (MayLeave?.Invoke() != false)
            GameLoop.Current.Quit();
    }

    static bool Quit()
    {
        if (LaunchManager.GetCurrentState() is null or GameInitialize)
            Close();
        else if (IsAtTitle)
            AskToQuit().Forget();
        return IsAtTitle;
    }

    /// <summary>Asks before quitting, because players who close several screens easily press Escape once too often.</summary>
    static async Task AskToQuit()
    {
        if (await Update.SplashPopUpsPanel.Ask("系统提示", "确定要退出游戏吗？", "退出", "取消"))
            GameLoop.Current.Quit();
    }
}
