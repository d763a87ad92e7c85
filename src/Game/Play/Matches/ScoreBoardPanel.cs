/*
 * Builds the final board of a match: a title, cards for the players, and a button that asks the
 * server for the way back to the city. OnOpen sets the title and, for a loot run only, a camera at
 * the place given in the dungeon's configuration. It then asks who is in the scene and combines
 * the answer with the settlement's teams and the loot run's player list. OnUpdate sways the camera
 * until OnClose gives it back to the player's character.
 */
using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;
using Quaternion = System.Numerics.Quaternion;

namespace Veyra.Play.Matches;

/// <summary>Shows all players of a match and their results, with a button back to the city.</summary>
public sealed class ScoreBoardPanel : UIPanel<ScoreBoardView>
{
    /// <summary>Distance in metres by which the camera moves to and fro.</summary>
    const float Drift = 5;

    /// <summary>Field of view of the camera in degrees.</summary>
    const float FieldOfView = 60;

    /// <summary>Seconds for which the button is disabled after a click.</summary>
    const float Patience = 5;

    readonly List<ScoreCardWidget> cards = [];
    /// <summary>
    /// Null unless a loot run's result camera is in use; place and turn only matter together with
    /// it.
    /// </summary>
    DefaultStoreMode? camera;
    Vector3 place;
    Quaternion turn;
    float passed;

    public override bool GoBack() => false;

    /// <summary>Opens this panel and closes the previous one.</summary>
    internal static async Task Follow(PanelEnum page)
    {
        await UIManager.Open<ScoreBoardPanel>();
        await UIManager.Close(page);
    }

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        MuiTool.EffectTool?.ToggleDeathEffect(false);
        // The cards show which of the players are friends.
        StoreManager.Social.Op.GetFollowList().Forget();
        View.continueButton.SetClickInterval(Patience);
        View.continueButton.onClick = static () => NetCmd.StartEnterCity(new EnterCityReq());
        var game = ConfigLoader.DungeonMap.GetValueOrDefault(SceneManager.DungeonId);
        if (game != null && !GameLevels.IsLootRun(game.id))
            View.titleLabelPro.value = game.title;
        else if (game != null)
        {
            // Two texts are joined here, so each goes through Phrase.Of without its leading #
            // instead of straight to the label.
            var level = Phrase.Of(GameLevels.Of(game.gameLevel).Name.TrimStart('#'));
            View.titleLabelPro.value = $"{Phrase.Of(game.title.TrimStart('#'))} – {level}";
            (place, turn) = (game.resultCameraPosition, Angles.ToRotation(game.resultCameraRotate));
            // With a blend time of 0 the camera jumps to its place instead of gliding there.
            CameraManager.SetDefaultBlend(0, Engine.Cameras.BlendStyle.Linear);
            CameraManager.SwitchCameraMode(CameraMode.DefaultStore);
            camera = CameraManager.CurrentModeImpl as DefaultStoreMode;
            camera?.MoveCamera(place, turn, FieldOfView);
        }
        var answer = await NetCmd.GetAllScenePlayerInfo(new GetAllPlayerInfoReq());
        // Stays empty if the request fails; each player is then looked up in the match data
        // instead.
        var people = new GetAllPlayerInfoRes();
        if (answer.IsOk())
            people.CloneFrom(answer.Data);
        // Players without a rank come last: ranks 0, 2, 1 are shown as 1, 2, 0.
        foreach (var player in MissionManager.gameSettle.teamList.SelectMany(static team => team.playerList)
            .OrderBy(static player => player.rank > 0 ? player.rank : int.MaxValue).ToArray())
            await Add(known => known.EntityId == player.entityId, mate => mate.RoleName == player.name,
                (card, who) => card.SetPlayerInfo(player, who));
        // The player himself comes first.
        foreach (var player in TouchGoldManager.CurData.PlayerList
            .OrderByDescending(static player => player == TouchGoldManager.SelfTreasurePlayer).ToArray())
            await Add(known => known.BaseInfo?.RoleId == player.RoleId, mate => mate.RoleId == player.RoleId,
                (card, who) => card.SetPlayerInfo(player, who));

        // Adds the card of one player: isHere seeks him in the scene and, if that fails, isGone in
        // the match data. If neither finds him, he gets no card.
        async Task Add(Predicate<BriefPlayerInfo> isHere, Func<UserBaseProto, bool> isGone, Action<ScoreCardWidget, HumanBaseInfo> show)
        {
            if ((people.PlayerInfo.Find(isHere)?.BaseInfo ?? FindGone(isGone)) is not { } who || !HasView
                || await UIManager.CreateWidget<ScoreCardWidget>() is not { } card || !HasView)
                return;
            show(card, who);
            cards.Add(card);
            View.scoreCardScrollView.AddElement(card.RootElement!);
        }
    }

    /// <summary>Describes a player of the match who has already returned to the city. Returns null if there is none.</summary>
    static HumanBaseInfo? FindGone(Func<UserBaseProto, bool> isIt) =>
        StoreManager.MatchInfo.Data.Match.CampInfo.SelectMany(static camp => camp.PlayerList).FirstOrDefault(isIt) is { } who
            ? new HumanBaseInfo
            {
                Id = who.AccountId, RoleId = who.RoleId, Name = who.RoleName, Gender = (uint)who.Gender, PartList = who.AvatarList,
            }
            : null;

    protected override void OnUpdate(float deltaTime)
    {
        passed += deltaTime;
        // The offset is added to the fixed place, so it can't build up. Each axis stays within 5
        // metres of it, and swings take about 57 and 90 seconds, so the path doesn't soon repeat.
        camera?.MoveCamera(place + new Vector3(MathF.Sin(passed * 0.11f), 0, MathF.Sin(passed * 0.07f)) * Drift, turn, FieldOfView);
    }

    protected override void OnClose()
    {
        camera = null;
        CameraManager.SetDefaultBlend(1, Engine.Cameras.BlendStyle.Linear);
        // Without a character there is nothing to follow, and the camera mode stays as it is.
        if (PlayerManager.PlayerTransform is not { } player)
            return;
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        CameraManager.SwitchTarget(player, false, true);
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(cards);
}
