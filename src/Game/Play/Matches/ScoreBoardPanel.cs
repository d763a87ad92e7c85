using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;
using Quaternion = System.Numerics.Quaternion;

namespace Veyra.Play.Matches;

/// Everybody who was in it and how it went for him, over a view of the place. From here one goes back into the city.
public sealed class ScoreBoardPanel : UIPanel<ScoreBoardView>
{
    /// Metres and degrees.
    const float Drift = 5, FieldOfView = 60;

    /// Seconds after which he may ask again to be let go.
    const float Patience = 5;

    readonly List<ScoreCardWidget> cards = [];
    DefaultStoreMode? camera;
    Vector3 place;
    Quaternion turn;
    float passed;

    public override bool GoBack() => false;

    /// In place of the page before it.
    internal static async Task Follow(PanelEnum page)
    {
        await UIManager.Open<ScoreBoardPanel>();
        await UIManager.Close(page);
    }

    protected override async Task OnOpen()
    {
        InputManager.EnterMode<ScoreBoardUiMode>();
        CursorManager.ShowCursor();
        MuiTool.EffectTool?.ToggleDeathEffect(false);
        View.continueButton.SetClickInterval(Patience);
        View.continueButton.onClick = static () => NetCmd.StartEnterCity(new EnterCityReq());
        var game = ConfigLoader.DungeonMap.GetValueOrDefault(SceneManager.DungeonId);
        if (game != null && !GameLevels.IsLootRun(game.id))
            View.titleLabelPro.value = game.title;
        else if (game != null)
        {
            View.titleLabelPro.value = $"{Phrase.Of(game.title.TrimStart('#'))} – {Phrase.Of(GameLevels.Of(game.gameLevel).Name.TrimStart('#'))}";
            (place, turn) = (game.resultCameraPosition, Angles.ToRotation(game.resultCameraRotate));
            CameraManager.SetDefaultBlend(0, Engine.Cameras.BlendStyle.Linear);
            CameraManager.SwitchCameraMode(CameraMode.DefaultStore);
            camera = CameraManager.CurrentModeImpl as DefaultStoreMode;
            camera?.MoveCamera(place, turn, FieldOfView);
        }
        var answer = await NetCmd.GetAllScenePlayerInfo(new GetAllPlayerInfoReq());
        var people = new GetAllPlayerInfoRes();
        if (answer.IsOk())
            people.CloneFrom(answer.Data);
        foreach (var player in MissionManager.gameSettle.teamList.SelectMany(static team => team.playerList).OrderBy(static player => player.rank).ToArray())
            if (people.PlayerInfo.Find(known => known.EntityId == player.entityId) is { BaseInfo: { } who } && HasView
                && await UIManager.CreateWidget<ScoreCardWidget>() is { } card && HasView)
            {
                card.SetPlayerInfo(player, who);
                cards.Add(card);
                View.scoreCardScrollView.AddElement(card.RootElement!);
            }
        // Himself first.
        foreach (var player in TouchGoldManager.CurData.PlayerList.OrderByDescending(static player => player == TouchGoldManager.SelfTreasurePlayer).ToArray())
            if (people.PlayerInfo.Find(known => known.BaseInfo?.RoleId == player.RoleId) is { BaseInfo: { } who } && HasView
                && await UIManager.CreateWidget<ScoreCardWidget>() is { } card && HasView)
            {
                card.SetPlayerInfo(player, who);
                cards.Add(card);
                View.scoreCardScrollView.AddElement(card.RootElement!);
            }
    }

    protected override void OnUpdate(float deltaTime)
    {
        passed += deltaTime;
        camera?.MoveCamera(place + new Vector3(MathF.Sin(passed * 0.11f), 0, MathF.Sin(passed * 0.07f)) * Drift, turn, FieldOfView);
    }

    protected override void OnClose()
    {
        InputManager.ExitMode<ScoreBoardUiMode>();
        CursorManager.HideCursor();
        camera = null;
        if (PlayerManager.PlayerTransform is not { } player)
            return;
        CameraManager.SwitchCameraMode(CameraMode.ThirdPerson);
        CameraManager.SwitchTarget(player, false, true);
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(cards);
}
