using Engine.Input;
using Engine.Interface;

namespace Veyra.Play.Start;

/// Escape takes back whatever the player opened last, one step a press.
public static class EscapeKey
{
    /// Of a scene that is shown without the game: takes back its last step, or tells that there was none.
    public static Func<bool>? TakeBack { get; set; }

    /// Whether such a scene lets him go at once. If not, it asks him.
    public static Func<bool>? MayLeave { get; set; }

    /// Nothing more is open there than the game itself.
    static bool IsAtTitle => LaunchManager.GetCurrentState() is null or GameInitialize or WaitingLogin or Login;

    /// Once a frame, before the actions: the key belongs to many, and none of them hears a press that was dealt with here.
    public static void Read()
    {
        if (Devices.IsPressed(Key.Escape) && GoBack())
            Devices.Take(Key.Escape);
    }

    /// The first that applies takes the press. While he loads or flies, none does.
    static bool GoBack() => StopTyping() || TakeBack?.Invoke() == true || Decline() || LeaveScreen() || DialogueManager.Leave() || LeaveThing() || TakePhone() || Quit();

    /// From an empty field the same press leads on: nothing is lost there.
    static bool StopTyping()
    {
        if (Focus.Current is not ITyped field)
            return false;
        var isWriting = !field.IsEmpty;
        Focus.Set(null);
        return isWriting;
    }

    static bool Decline() => Update.SplashPopUpsPanel.Decline() || PopupManager.Decline();

    static bool LeaveScreen() => UIManager.IsInit && (IsAtTitle || !InputManager.IsOff) && UIManager.GoBack();

    /// Also before its key game is on the screen; once it is, the game has the key.
    static bool LeaveThing()
    {
        if (!Define.isPlaying || !InputManager.PlayerControls.UIOperation.OpenPhone.IsEnabled
            || PlayerManager.Controller.Alive() is not { FsmComp.CurrentState: NewInteractState } player)
            return false;
        player.FsmComp.ChangeState<MoveState>();
        return true;
    }

    /// Where he can't use the phone, the menu comes.
    static bool TakePhone()
    {
        if (!Define.isPlaying || !InputManager.PlayerControls.UIOperation.OpenPhone.IsEnabled)
            return false;
        InputManager.InputEvent.SendEvent(InputEventId.OpenPhone);
        return true;
    }

    /// Also by the cross of the window.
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

    /// Who goes back step by step soon presses once too often.
    static async Task AskToQuit()
    {
        if (await Update.SplashPopUpsPanel.Ask("系统提示", "确定要退出游戏吗？", "退出", "取消"))
            GameLoop.Current.Quit();
    }
}
