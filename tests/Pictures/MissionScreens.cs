/*
 * Takes six pictures of one mission as its screens would follow in play: offer, entry panel,
 * start, goals, success and failure. No server takes part: Take hands messages through Say
 * straight to the push listeners, and Tell is the way in for display notices, which need the
 * mission's ids. Between messages, Wait lets the game run so that screens can appear. The HUD has
 * to be open before the first message, because Say drops a message without an error when its
 * command has no listeners.
 */
using Engine.Assets;
using Engine.Interface;
using PicturesTests.Walking;
using Veyra.Base.Authored;
using Veyra.Base.Network;
using Veyra.Protocol;
using static PicturesTests.Walking.PlayHud;

namespace PicturesTests;

/// <summary>A mission from its start ring to its end, by the messages of the server.</summary>
public class MissionScreens : CoursePicture
{
    const string Guid = "Mission2";
    const uint Unique = 7;

    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Enter(content, new Vector3(0, 0.02f, -6));
        // Puts the mission's place 1.4 m along z and 0.6 m along x from the player, who enters at
        // z = -6, before the message that announces the mission.
        AssetStore.Default.LoadNow($"Missions/{Guid}.asset").Get<MainMission>()!.activatePos = new Vector3(0.6f, 0, -4.6f);
        // Runs the game in steps of one frame until the HUD is open; blocking on the task would
        // halt the frames that the opening may wait for.
        for (var opening = Open(); !opening.IsCompleted;)
            Wait(1 / 60d);
        Say(SceneCmd.PushMissionInfo, new TaskChainDefinitionProto { TaskChainId = 2, TaskChainEntry = 2, Pay = 10000 });
        Wait(2);
        var sheet = new List<Picture> { Graphics.Read() };

        (MissionEntryPanel.MissionId, MissionEntryPanel.MissionGuid) = (2, Guid);
        // Open gets no mission as an argument; the panel's static fields carry it, so they are set
        // first.
        UIManager.Open<MissionEntryPanel>().Forget();
        Wait(1);
        sheet.Add(Graphics.Read());
        UIManager.Close(PanelEnum.MissionEntry).Forget();

        // Names the local player as the only member of the only team, under the same Unique that
        // the later messages carry.
        Say(SceneCmd.GameInfoNtf, new GameInfoNtf
            { MissionUnique = Unique, TeamList = { new GameTeamProto { PlayerList = { new GamePlayerProto { EntityId = Self } } } } });
        Tell(new MissionDisplayNtf { StartInfo = new() { MainTitle = "#LikeNew" } });
        Wait(1.5);
        sheet.Add(Graphics.Read());
        Wait(3);
        var health = new TriggerVariableValue { IntList = { 72 } };
        Say(SceneCmd.MissionVariableSyncNtf, new MissionVariableSyncNtf { MissionUnique = Unique, VariableList =
            { new TriggerVariable { VariableGuid = "Car.health", VariableType = TriggerVariableType.IntList, VariableValue = health } } });
        Say(SceneCmd.MissionPresentationNtf,
            new MissionPresentationNtf { MissionUnique = Unique, SubMissionGuid = $"{Guid}/Stage2", PresentationCfgId = 2 });
        Tell(new MissionDisplayNtf
        {
            GoalTip = new() { Text = "#Race_Drive" }, DialogInfo = new() { DialogCfgId = 21, NeedShowPhone = true, NpcCfgId = 2 },
            GoalInfo = new()
            {
                TimerList =
                {
                    new TimerWindowDisplayInfo
                    {
                        // The hour is counted from the game's own server clock at this moment, so
                        // the time left in the picture doesn't depend on when the test runs.
                        Id = 1, Title = "#Mission_TimeLeft", DurationMili = 3_600_000,
                        StartTimestampMili = DayTimeManager.GetServerTimeStamp(),
                    },
                },
                RoundList = { new MissionGoalRound { Id = 2, Text = "#Race_Gates", TotalCount = 5, HasCount = 3, FinishCount = 1 } },
            },
        });
        Wait(3.5);
        sheet.Add(Graphics.Read());

        var money = new TriggerVariableValue { IntList = { 8640 } };
        Say(SceneCmd.MissionVariableSyncNtf, new MissionVariableSyncNtf { MissionUnique = Unique, VariableList =
            {
                new TriggerVariable { VariableGuid = "money", VariableType = TriggerVariableType.IntList, VariableValue = money },
                new TriggerVariable
                    { VariableGuid = "exp", VariableType = TriggerVariableType.IntList, VariableValue = new() { IntList = { 120 } } },
            } });
        // Here the sub-mission is the mission itself, not its Stage2 as before. Again the
        // variables were sent ahead of the presentation.
        Say(SceneCmd.MissionPresentationNtf,
            new MissionPresentationNtf { MissionUnique = Unique, SubMissionGuid = Guid, PresentationCfgId = 9001 });
        Tell(new MissionDisplayNtf { EndInfo = new() { MainTitle = "#MISSION_COMPLETE", SubTitle = "#LikeNew" } });
        Wait(2);
        sheet.Add(Graphics.Read());
        // Success and failure share one run, so a long pause keeps the second end from being told
        // while the first has only just appeared.
        Wait(12);
        Tell(new MissionDisplayNtf { EndInfo = new() { MainTitle = "#MISSION_FAILED", SubTitle = "#Mission_TooLate" } });
        Wait(2.5);
        sheet.Add(Graphics.Read());
        return Sheet.Of(sheet, 2);
    }

    /// <summary>
    /// Writes the mission's ids into the notice it is given, so callers leave both out.
    /// </summary>
    static void Tell(MissionDisplayNtf notice)
    {
        (notice.MissionUnique, notice.MissionGuid) = (Unique, Guid);
        Say(SceneCmd.MissionDisplayNtf, notice);
    }

    /// <summary>
    /// Command&lt;T&gt; ties the message type to the command, so a wrong pair doesn't compile. The
    /// listeners run at once, within this call.
    /// </summary>
    static void Say<T>(Command<T> push, T message) where T : class, PbObj, new() => PushListeners.Of(push).Listeners?.Invoke(message);

    static void Wait(double seconds) => TestGround.Hold("", seconds, Roots.Update);
}
