using Veyra.Protocol;

namespace Veyra.Play.Missions;

/// <summary>Plays the cut scenes and dialogues of a mission. Their callbacks run exactly once, however they end.</summary>
public sealed partial class MissionDisplayHandle
{
    /// <summary>Seconds for which the phone rings.</summary>
    const double Ringing = 2;

    /// <summary>Longest time in seconds to wait for the server's first message about the mission.</summary>
    const float Patience = 5;

    /// <summary>Longest time in seconds between the end of the first cut scenes and the turn of the view to the goal.</summary>
    const float Late = 1;

    readonly EventListener keys = new();

    /// <summary>Lets the player hang up by key, which then doesn't answer another question.</summary>
    readonly Question question = new();

    Action? atEnd;

    /// <summary>Number of the latest dialogue. The steps of an earlier one stop.</summary>
    int talk;

    /// <summary>Plays a cut scene and reports its end to the server, which waits for it.</summary>
    async Task ShowMissionCutscene(MissionDisplayCutscene film)
    {
        CutSceneManager.Prepare(film.CfgId);
        await Fade(film.FadeoutColor, film.FadeinMili, isOut: true);
        var playing = CutSceneManager.Play(film.CfgId);
        while (!playing.IsCompleted && !CutSceneManager.IsPlaying)
            await Frame.Next();
        await Fade(film.FadeinColor, film.FadeoutMili, isOut: false);
        await playing;
        var finished = new FinishDisplayCutsceneReq { CfgId = film.CfgId, MissionUnique = DisplayData.missionUniqueId };
        NetCmd.FinishDisplayCutscene(finished).Forget();
        if (MissionManager.curMissionCfg?.missionStartCutsceneIds.Contains(film.CfgId) == true)
            LookAtFirstGoal().Forget();
    }

    /// <summary>Plays the cut scenes before a mission, and then shows the mission's title.</summary>
    public async Task ShowLocalCutscenes()
    {
        var hasFilm = DisplayData.localCutsceneDatas.Count > 0;
        while (DisplayData.localCutsceneDatas.Count > 0)
        {
            // Removes the cut scene before playing it, because other code checks this list for remaining ones.
            var film = DisplayData.localCutsceneDatas[0];
            DisplayData.localCutsceneDatas.RemoveAt(0);
            await CutSceneManager.Play(film);
        }
        // Wait until the server's first message has named the mission. If there was no cut scene to play, it may not have arrived yet.
        for (var patience = Timer.Time + Patience; DisplayData.missionUniqueId == 0 && Timer.Time < patience;)
            await Frame.Next();
        // The server has shown the title if it doesn't wait for the cut scenes. The mission has then begun, perhaps with a dialogue, and
        // this message would end it.
        if (DisplayData.hasTitle)
            return;
        TellFinished();
        if (hasFilm)
            LookAtFirstGoal().Forget();
        if (MissionManager.curMissionCfg is { } mission)
            await ShowMissionStartInfo(new MissionDisplayStart { MainTitle = mission.missionName, SubTitle = mission.missionIntroduction });
    }

    /// <summary>Turns the view to the mission's present goal, if there is one.</summary>
    internal static void LookAtGoal()
    {
        if (MapManager.GoalPlace is { } goal)
            CameraControlBridge.LookTo(goal);
    }

    /// <summary>
    /// Turns the view to the first goal, which the server sends after the cut scenes. If it comes too late, the player has looked around
    /// by then and keeps his view.
    /// </summary>
    static async Task LookAtFirstGoal()
    {
        for (var latest = Timer.Time + Late; MapManager.GoalPlace == null && Timer.Time < latest;)
            await Frame.Next();
        LookAtGoal();
    }

    /// <summary>Plays a dialogue. On the phone it rings first, and the player can hang up.</summary>
    public async Task ShowMissionDialogueInfo(int dialogue, bool needShowPhone, int caller, Action? endAction)
    {
        EndTalk();
        Phone.Contacts.PhoneManager.GiveWay();
        atEnd = endAction;
        var own = ++talk;
        if (needShowPhone)
        {
            question.Ask(null, EndTalk);
            keys.ListenInput(InputEventId.LittlePopOnEsc, EndTalk);
            keys.Listen(TipEvents.HungUp, EndTalk);
            MuiUtil.ShowLittlePopPhoneIncoming(caller);
            await Frame.Delay(Ringing);
            if (own != talk)
                return;
            MuiUtil.ShowLittlePopPhoneCalling(caller);
        }
        await MissionDialogueManager.Play(dialogue, needShowPhone);
        if (own == talk)
            EndTalk();
    }

    /// <summary>Stops everything, because the player returns to the title.</summary>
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
        talk++;
        keys.StopListening();
        if (MissionDialogueManager.IsPlay)
            MissionDialogueManager.StopDialogue();
        if (question.IsOpen)
            MuiUtil.HideLittlePop();
        question.End();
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
