/*
 * Presents up to four players of the found match, runs a short countdown and then leads on to the
 * preparation. Opening takes over the input and creates one name widget per player before the
 * clock starts. When the time is up, a loot run opens its configuration panel and other games
 * offer the choice of a vehicle. Only then is this panel closed.
 */
using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Matches;

/// <summary>Shows the players of a match that has been found. Afterwards the player prepares for the match.</summary>
public sealed class MatchSuccessfulPanel : UIPanel<MatchSuccessfulView>
{
    const int Seconds = 3;

    readonly List<MatchSuccessfulNameWidget> names = [];
    int clock = -1;

    public override bool GoBack() => false;

    protected override async Task OnOpen()
    {
        RedDotManager.GiveWay();
        TakeInput<DisableAllMode>(showsCursor: false);
        Element[] places = [View.player1Group, View.player2Group, View.player3Group, View.player4Group];
        // Players of all camps are joined in camp order, and those after the fourth are left out.
        var people = StoreManager.MatchInfo.Data.Match.CampInfo.SelectMany(static camp => camp.PlayerList).Take(places.Length).ToArray();
        for (var i = 0; i < places.Length; i++)
        {
            places[i].IsShown = i < people.Length;
            // The view is checked after the wait, since the panel can be cleared while a widget is
            // being created.
            if (i < people.Length && await UIManager.CreateWidget<MatchSuccessfulNameWidget>() is { } name && HasView)
            {
                name.Init(people[i]);
                names.Add(name);
                places[i].Add(name.RootElement!);
            }
        }
        clock = TimeManager.StartCountdown(Seconds, left => View.countdownLabelPro.value = $"{left}", () => GoOn().Forget());
    }

    /// <summary>
    /// Stops a countdown that is still running, so that a closed panel doesn't go on to the
    /// preparation.
    /// </summary>
    protected override void OnClose() => TimeManager.CancelCountdown(clock);

    protected override void OnClear() => MuiUtil.ClearWidgets(names);

    /// <summary>Lets the player choose a vehicle. Then he is ready, also if he presses Escape instead.</summary>
    static async Task ChooseCar(int game)
    {
        var guid = ConfigLoader.DungeonMap[game].gameCfgId;
        var mission = await Base.Authored.EditorConfigManager.LoadConfig<Base.Authored.MainMission>(guid);
        if (mission != null && await UIManager.Open<Driving.Rent.RentVehiclePanel>() is { isOpen: true } panel)
            await panel.Choose(mission.missionProperties.playVehicleCfgId, static () => NetCmd.PlayReadyFinish(new PlayReadyFinishReq()));
    }

    static async Task GoOn()
    {
        // Read only after the countdown, so the state at that moment decides whether there is
        // anything to prepare.
        if (StoreManager.MatchInfo.Data.AwaitsPlayer)
        {
            var game = StoreManager.MatchInfo.Data.DungeonId;
            if (GameLevels.IsLootRun(game))
                await UIManager.Open<ConfigPanel>();
            else
                await ChooseCar(game);
        }
        await UIManager.Close(PanelEnum.MatchSuccessful);
    }
}
