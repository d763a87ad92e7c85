using Engine.Interface;
using Engine.Physics;
using Veyra.Config;
using Veyra.Protocol;
using SceneObject = Engine.SceneObject;

namespace Veyra.Play.Matches;

/// <summary>
/// Places a ring at each entrance of a match, and shows a card while the player stands in it. Wanted players see neither.
/// </summary>
public sealed class DungeonEntrances : BaseManager<DungeonEntrances>
{
    /// <summary>Height in metres of the name above the ground. A sign floats below it.</summary>
    const float AboveSign = 3.5f;

    readonly List<(SceneObject Ring, DungeonEntrance Row)> rings = [];
    readonly List<MissionEntryWidget> names = [];
    TriggerDungeonUtility? near;
    int tip = -1;
    bool isBusy;

    protected override Task OnInit()
    {
        Listen(PlaceEvents.PreLoadSceneDone, _ => Place().Forget());
        Listen(AreaEvents.EnterArea, area => near = area as TriggerDungeonUtility ?? near);
        Listen(AreaEvents.LeaveArea, area =>
        {
            if (area == near)
                near = null;
        });
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        var isShown = SceneManager.UniverseType == SceneTypeEnumProto.City
            && DataManager.Player?.WantedStatusData is not { WantedStatusLevel: > 0 };
        foreach (var (ring, row) in rings)
            if (ring.Alive() is { } there && there.IsActive != (isShown && IsOpen(row, DataManager.Player?.BaseInfo?.RoleId ?? 0)))
                there.IsActive = !there.IsActive;
        var isOffered = isShown && near.Alive() != null && PlayerManager.Controller.Alive()?.FsmComp?.CurrentState is MoveState;
        if (tip > 0 && UIManager.TryGetPanel<HudMissionEntryPanel>(PanelEnum.HudMissionEntry, out var entry))
            entry!.ShowKey(MuiUtil.KeyOfInteractTip(tip));
        if (isOffered == tip > 0 || isBusy)
            return;
        ShowNames(!isOffered);
        if (isOffered)
        {
            tip = MuiUtil.AddInteractTip(Phrase.Of("开启行动"), ConfigLoader.DungeonEntranceMap[near!.dungeonEntranceId].legendIcon,
                () => ModeSelectPanel.Open(near?.dungeonEntranceId ?? 1).Forget(), kind: OfferKind.Match);
            if (tip > 0)
                ShowCard(near!.dungeonEntranceId).Forget();
            return;
        }
        MuiUtil.ClearClientInteractTip(tip);
        tip = -1;
        if (UIManager.TryGetPanel<HudMissionEntryPanel>(PanelEnum.HudMissionEntry, out var card))
            card!.ClosePanel().Forget();
    }

    /// <summary>Shows or hides the names above the rings. They are hidden while the card is open, which also contains the name.</summary>
    void ShowNames(bool isShown)
    {
        foreach (var name in names)
            name.RootElement?.Style.Visibility = isShown ? Visibility.Visible : Visibility.Hidden;
    }

    /// <summary>
    /// Whether the entrance is open for the player. Some are closed to new players, whose role ids are above the limit in the table.
    /// </summary>
    internal static bool IsOpen(DungeonEntrance row, ulong role) =>
        row.newUserIsOpen || !ulong.TryParse(row.roleIdRange, out var last) || role <= last;

    async Task ShowCard(int entrance)
    {
        isBusy = true;
        try
        {
            (await UIManager.Open<HudMissionEntryPanel>())?.SetInfo(entrance);
        }
        finally
        {
            isBusy = false;
        }
    }

    /// <summary>Creates the rings once. They exist as long as the city is loaded.</summary>
    async Task Place()
    {
        if (SceneManager.UniverseType != SceneTypeEnumProto.City || rings.Exists(static one => one.Ring.Alive() != null))
            return;
        rings.Clear();
        MuiUtil.ClearWidgets(names);
        foreach (var row in ConfigLoader.DungeonEntranceMap.Values)
            if (await LoaderManager.InstantiateAsync(GameLevels.IsLootRun(row.easy) ? "Matches/Entrance.prefab" : "Matches/Start.prefab",
                row.position, System.Numerics.Quaternion.Identity, Vector3.One, null) is { } ring)
            {
                ring.Get<TriggerDungeonUtility>()!.dungeonEntranceId = row.id;
                ring.Get<Collider>()!.Refresh();
                rings.Add((ring, row));
                if (await UIManager.CreateWidget<MissionEntryWidget>() is not { } name)
                    continue;
                names.Add(name);
                name.SetMissionData(row.id);
                ShowNames(tip <= 0);
                if (ring.Alive() != null)
                    await RingTrigger.ShowCard(ring, name, AboveSign);
            }
    }
}
