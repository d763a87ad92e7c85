using Engine.Animation;
using Engine.Cameras;
using Veyra.Config;

namespace Veyra.Play.Missions;

/// Plays the films of the table CutScene, while the rest of the screen waits. The player can skip most of them.
public sealed class CutSceneManager : BaseManager<CutSceneManager>
{
    /// Seconds after its length at which a film is over, whatever it does.
    const double Slack = 10;

    static readonly UIEnum.UILayer[] hidden = [UIEnum.UILayer.Hud, UIEnum.UILayer.Full];

    readonly EventListener keys = new();
    int film;

    /// One that is about to be asked for, with its people dressed.
    (int Id, Task<Engine.SceneObject?> Stage)? prepared;

    public static bool IsPlaying { get; private set; }

    /// Returns when it is over, for whatever reason; at once when there is none of this number.
    public static Task Play(int id, Transform? at = null) => p_instance!.Show(id, at);

    /// Its first picture comes at once then. Another one, or 0, takes its place.
    public static void Prepare(int id)
    {
        var manager = p_instance!;
        if (manager.prepared is { } old)
            Drop(old.Stage).Forget();
        manager.prepared = id > 0 && ConfigLoader.CutSceneMap.TryGetValue(id, out var row) ? (id, Build(row, row.position, Angles.ToRotation(row.eulerAngles))) : null;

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
            MLog.Error?.Log(LogModule.Mission + $"There is no film {id}.");
            return;
        }
        var own = ++film;
        var (place, turn) = at != null ? (at.Position, at.Rotation) : row.positionType == ConfigEnum.CutScenePositionType.CustomPosition ? (row.position, Angles.ToRotation(row.eulerAngles))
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
        // Otherwise the mouse turns the player's own view unseen, which then begins anywhere.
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
        // Nobody presses the button itself while the mouse is away.
        keys.ListenInput(InputEventId.CommonUIOnEnter, StopTimeline);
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

    /// Players and neighbours have no place in it, unless they play along.
    static void ShowOthers(bool isShown)
    {
        MonsterManager.IsRootHidden = !isShown;
        if (isShown)
            PedManager.ShowRoot();
        else
            PedManager.HideRoot();
    }
}
