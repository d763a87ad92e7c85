using Engine.Animation;
using Engine.Cameras;
using Veyra.Config;

namespace Veyra.Play.Missions;

/// <summary>Plays the cut scenes of the table CutScene. They hide the HUD, and the player can skip most of them.</summary>
public sealed class CutSceneManager : BaseManager<CutSceneManager>
{
    /// <summary>Seconds after its planned end at which a cut scene is stopped in any case.</summary>
    const double Slack = 10;

    static readonly UIEnum.UILayer[] hidden = [UIEnum.UILayer.Hud, UIEnum.UILayer.Full];

    readonly EventListener keys = new();
    int film;

    /// <summary>Cut scene that is loaded in advance; null if none.</summary>
    (int Id, Task<Engine.SceneObject?> Stage)? prepared;

    public static bool IsPlaying { get; private set; }

    /// <summary>Plays a cut scene. Returns when it has ended; at once if the id is unknown.</summary>
    public static Task Play(int id, Transform? at = null) => p_instance!.Show(id, at);

    /// <summary>
    /// Loads a cut scene in advance, so that it can start without delay. Replaces the one that was prepared before; 0 only removes that.
    /// </summary>
    public static void Prepare(int id)
    {
        var manager = p_instance!;
        if (manager.prepared is { } old)
            Drop(old.Stage).Forget();
        manager.prepared = id > 0 && ConfigLoader.CutSceneMap.TryGetValue(id, out var row)
            ? (id, Build(row, row.position, Angles.ToRotation(row.eulerAngles))) : null;

        static async Task Drop(Task<Engine.SceneObject?> stage) => (await stage).Alive()?.Destroy();
    }

    public static void StopTimeline()
    {
        if (p_instance != null)
            p_instance.film++;
    }

    async Task Show(int id, Transform? at)
    {
        if (!ConfigLoader.CutSceneMap.TryGetValue(id, out var row) || PlayerManager.PlayerTransform is not { } player)
        {
            MLog.Error?.Log(LogModule.Mission + $"The table CutScene has no cut scene {id}, or there is no player.");
            return;
        }
        var own = ++film;
        var (place, turn) = at != null ? (at.Position, at.Rotation)
            : row.positionType == ConfigEnum.CutScenePositionType.CustomPosition ? (row.position, Angles.ToRotation(row.eulerAngles))
            : (player.Position, player.Rotation);
        var ready = prepared?.Id == id ? prepared.Value.Stage : null;
        if (ready != null)
            prepared = null;
        var stage = await (ready ?? Build(row, place, turn));
        stage.Alive()?.Transform.SetPose(place, turn);
        if (stage.Alive()?.GetInChildren<TimelinePlayer>() is not { } timeline || own != film)
        {
            stage?.Destroy();
            return;
        }
        IsPlaying = true;
        var extras = new List<CreateAvatar>();
        stage!.GetAllInChildren(extras);
        await FilmActor.Enter(timeline);
        CameraManager.SetDefaultBlend(0, BlendStyle.Cut);
        InputManager.EnterMode<CutsceneMode>();
        // Disable the player's camera: the mouse would turn it unseen during the cut scene.
        InputManager.EnterMode<DisableCameraMode>();
        if (row.canInterrupt)
            OfferSkip().Forget();
        EventManager.SendEvent(MissionEvents.ShowCutScene, true);
        ShowOthers(false);
        try
        {
            var end = Timer.Time + row.seconds + Slack;
            timeline.Play();
            if (ConfigLoader.CutsceneTitleMap.TryGetValue(row.cutsceneTitle, out var title))
                ShowTitle(title).Forget();
            foreach (var extra in extras)
                extra.Alive()?.Play();
            stage.Alive()?.Get<FilmStreets>()?.Clear();
            stage.Alive()?.Get<FilmTaxi>()?.Call();
            do
            {
                foreach (var layer in hidden)
                    UIManager.HideLayer(layer, UIEnum.UIRoot.Plane);
                await Frame.Next();
            }
            while (own == film && timeline.Alive() is { IsPlaying: true } && Timer.Time < end);
        }
        finally
        {
            stage.Alive()?.Destroy();
            UIManager.Close(PanelEnum.RaceModeTitle).Forget();
            FilmActor.Leave(timeline);
            ShowOthers(true);
            CameraManager.SetDefaultBlend(1, BlendStyle.EaseIn);
            keys.StopListening();
            UIManager.Close(PanelEnum.Skip).Forget();
            InputManager.ExitMode<DisableCameraMode>();
            InputManager.ExitMode<CutsceneMode>();
            foreach (var layer in hidden)
                UIManager.ShowLayer(layer, UIEnum.UIRoot.Plane);
            IsPlaying = false;
            EventManager.SendEvent(MissionEvents.ShowCutScene, false);
            EventManager.SendEvent(MissionEvents.CutSceneEnd);
            EventManager.SendEvent(HudEvents.ShowMainHud);
        }
    }

    async Task OfferSkip()
    {
        keys.ListenInput(InputEventId.CommonUIOnEsc, StopTimeline);
        // The main key skips the cut scene too, because the cursor is hidden and the button can't be clicked.
        keys.ListenInput(InputEventId.SkipCutscene, StopTimeline);
        if (await UIManager.Open<Offers.SkipPanel>() is { } panel)
            panel.RegisterSkipCallback(StopTimeline);
    }

    static async Task<Engine.SceneObject?> Build(CutScene film, Vector3 place, System.Numerics.Quaternion turn)
    {
        var stage = await LoaderManager.InstantiateAsync(film.prefab, place, turn, Vector3.One, null);
        var extras = new List<CreateAvatar>();
        stage?.GetAllInChildren(extras);
        await Task.WhenAll(extras.Select(static extra => extra.Ready));
        return stage;
    }

    static async Task ShowTitle(CutsceneTitle title) => (await UIManager.Open<RaceModeTitlePanel>())?.SetTitleCfg(title);

    /// <summary>Shows or hides other players and characters that don't belong to the cut scene.</summary>
    static void ShowOthers(bool isShown)
    {
        MonsterManager.IsRootHidden = !isShown;
        if (isShown)
            PedManager.ShowRoot();
        else
            PedManager.HideRoot();
    }
}
