using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// Films and talks. Each ends once, whatever ends it.
public sealed partial class MissionDisplayHandle
{
    /// Seconds that a call rings.
    const double Ringing = 2;

    const float Patience = 5;

    readonly EventListener keys = new();
    Action? atEnd;

    /// The server waits for it.
    async Task ShowMissionCutscene(MissionDisplayCutscene film)
    {
        CutSceneManager.Prepare(film.CfgId);
        await Fade(film.FadeoutColor, film.FadeinMili, isOut: true);
        var playing = CutSceneManager.Play(film.CfgId);
        while (!playing.IsCompleted && !CutSceneManager.IsPlaying)
            await Frame.Next();
        await Fade(film.FadeinColor, film.FadeoutMili, isOut: false);
        await playing;
        NetCmd.FinishDisplayCutscene(new FinishDisplayCutsceneReq { CfgId = film.CfgId, MissionUnique = DisplayData.missionUniqueId }).Forget();
    }

    /// Before a mission begins, one after the other; its title follows.
    public async Task ShowLocalCutscenes()
    {
        while (DisplayData.localCutsceneDatas.Count > 0)
        {
            // Whoever looks meanwhile whether there are films to show finds the rest.
            var film = DisplayData.localCutsceneDatas[0];
            DisplayData.localCutsceneDatas.RemoveAt(0);
            await CutSceneManager.Play(film);
        }
        // Whoever sees none may be faster than the first word of his mission.
        for (var patience = Timer.Time + Patience; DisplayData.missionUniqueId == 0 && Timer.Time < patience;)
            await Frame.Next();
        TellFinished();
        if (MissionManager.curMissionCfg is { } mission)
            await ShowMissionStartInfo(new MissionDisplayStart { MainTitle = mission.missionName, SubTitle = mission.missionIntroduction });
    }

    /// On the telephone it rings first, and he can hang up.
    public async Task ShowMissionDialogueInfo(int dialogue, bool needShowPhone, int caller, Action? endAction)
    {
        EndTalk();
        Phone.Contacts.PhoneManager.GiveWay();
        atEnd = endAction;
        if (needShowPhone)
        {
            InputManager.EnterMode<LittlePopMode>();
            keys.ListenInput(InputEventId.LittlePopOnEsc, EndTalk);
            keys.Listen(TipEvents.HungUp, EndTalk);
            MuiUtil.ShowLittlePopPhoneIncoming(caller);
            await Frame.Delay(Ringing);
            if (atEnd != endAction)
                return;
            MuiUtil.ShowLittlePopPhoneCalling(caller);
        }
        await MissionDialogueManager.Play(dialogue, needShowPhone);
        if (atEnd == endAction)
            EndTalk();
    }

    /// At the title nobody talks any more.
    internal void Stop()
    {
        atEnd = null;
        EndTalk();
        RefreshMissionGoal(null);
        CutSceneManager.StopTimeline();
    }

    void EndTalk()
    {
        var end = atEnd;
        atEnd = null;
        if (keys.IsBusy)
            InputManager.ExitMode<LittlePopMode>();
        keys.StopListening();
        if (MissionDialogueManager.IsPlay)
            MissionDialogueManager.StopDialogue();
        MuiUtil.HideLittlePop();
        end?.Invoke();
    }

    static async Task Fade(Protocol.Vector4? color, long milliseconds, bool isOut)
    {
        if (milliseconds <= 100)
            return;
        var seconds = milliseconds / 1000f;
        var paint = color == null ? Color.Black : new Color(color.X, color.Y, color.Z, color.W);
        for (var time = 0f; time < seconds; time += Timer.DeltaTime)
        {
            MuiUtil.RefreshScreenFadeInOut(paint, isOut ? time / seconds : 1 - time / seconds);
            await Frame.Next();
        }
        MuiUtil.RefreshScreenFadeInOut(paint, isOut ? 1 : 0);
    }
}
