/*
 * Shows a map that can be dragged and zoomed, with a mark and a list entry for each configured
 * entrance and one card for the chosen one. OnOpen loads the land and creates the widgets one
 * after another, and attaches the pointer handlers only after that, because they lay out the land
 * and the marks. Drag, Zoom and Choose end in LookAt, which alone sets middle and places the map,
 * the land and the marks from middle and scale.
 */
using Engine.Assets;
using Engine.Interface;
using Veyra.Config;

namespace Veyra.Play.Matches;

/// <summary>Map with the entrances of all matches. Clicking one, on the map or in the list, shows its card.</summary>
public sealed class ModeMapPanel : UIPanel<ModeMapView>
{
    /// <summary>Scale of the map at which it can't be enlarged further.</summary>
    const float Nearest = 2.4f;

    /// <summary>Scale of the map at which it can't be reduced further.</summary>
    const float Farthest = 0.6f;

    /// <summary>Pixels that the pointer must move before a click becomes a drag.</summary>
    const float DragStart = 4;

    readonly List<GameModeWidget> marks = [];
    readonly List<ModeMapListWidget> entries = [];
    ModeMapInfoWidget? card;
    LandLayer? land;
    float scale = 1;
    /// <summary>
    /// Both are in map units, not pixels: middle is the place in the centre of the screen, and
    /// grabbed is its value when the pointer went down.
    /// </summary>
    Vector2 middle, grabbed;
    Vector2? pressed;
    bool isDragging;

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        MuiUtil.ShowBackButton("#行动地图", () => GoBack());
        ListenInput(InputEventId.CommonUIOnEsc, () => GoBack());
        if (MapManager.MapSprite is { } picture)
            View.mapImage.Style.BackgroundImage = new TexturePicture(picture);
        land = new LandLayer(View.landImage);
        await land.Load(MapManager.LandAddress);
        // The panel may be closed during any wait, so HasView is tested after each one before View
        // is used again.
        if (!HasView)
            return;
        card = await UIManager.CreateWidget<ModeMapInfoWidget>();
        if (!HasView)
            return;
        View.detailGroup.Add(card!.RootElement!);
        foreach (var row in ConfigLoader.DungeonEntranceMap.Values)
        {
            if (await UIManager.CreateWidget<GameModeWidget>() is not { } mark
                || await UIManager.CreateWidget<ModeMapListWidget>() is not { } entry || !HasView)
                return;
            mark.SetModeInfo(row.id, Choose);
            marks.Add(mark);
            View.modeLegendGroup.Add(mark.RootElement!);
            entry.SetModeInfo(row.id, Choose);
            entries.Add(entry);
            View.modeSelectionScrollView.AddElement(entry.RootElement!);
        }
        View.mapGroup.On<WheelEvent>(wheel => Zoom(wheel.Delta.Y));
        // Remembers the centre at the press, so that Drag works out each position from the start
        // of the movement instead of adding up small steps.
        View.mapGroup.On<PointerDownEvent>(down => (pressed, grabbed) = (down.Position, middle), onWayDown: true);
        View.mapGroup.On<PointerUpEvent>(up => Release(up.PointerId));
        View.mapGroup.On<PointerMoveEvent>(Drag, onWayDown: true);
        if (marks.Count > 0)
            Choose(marks[0].MapId);
    }

    protected override void OnClose() => MuiUtil.HideBackButton();

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(marks);
        MuiUtil.ClearWidgets(entries);
        card?.Clear();
        land?.Release();
    }

    /// <summary>Moves the map, unless the pointer has hardly moved since the click.</summary>
    void Drag(PointerMoveEvent move)
    {
        // The distance counts only until the drag has begun; after that, moving back close to the
        // starting point still moves the map.
        if (pressed is not { } from || !isDragging && Vector2.Distance(from, move.Position) < DragStart)
            return;
        // The pointer is captured at the first real movement, not at the press, so a plain click
        // is never captured.
        if (!isDragging)
            Pointers.Capture(move.PointerId, View.mapGroup);
        isDragging = true;
        // Pixels are divided by the scale to get map units: at scale 2, moving the pointer 100
        // pixels to the right shifts the centre 50 units to the left.
        LookAt(grabbed - (move.Position - from) / scale);
    }

    void Release(int pointer)
    {
        if (isDragging)
            Pointers.Release(pointer, View.mapGroup);
        (pressed, isDragging) = (null, false);
    }

    void Choose(int entrance)
    {
        foreach (var mark in marks)
            mark.ToggleSelectedStyle(mark.MapId == entrance);
        foreach (var entry in entries)
            entry.ToggleSelectedStyle(entry.MapId == entrance);
        card?.SetInfo(entrance);
        LookAt(marks.Find(mark => mark.MapId == entrance)!.MapPos);
    }

    void Zoom(float by)
    {
        // Each turn of the wheel multiplies the scale, whatever the size of its delta. From 1,
        // five steps in give about 2.29, and the sixth is held at 2.4.
        scale = Math.Clamp(scale * (by > 0 ? 0.85f : 1.18f), Farthest, Nearest);
        // The centre stays the same, but sizes and positions depend on the scale and must be set
        // again.
        LookAt(middle);
    }

    /// <summary>Moves the map so that the given place, in map units, is in the centre of the screen.</summary>
    void LookAt(Vector2 place)
    {
        middle = Vector2.Clamp(place, default, new Vector2(MapManager.MapWidth, MapManager.MapHeight));
        var size = new Vector2(MapManager.MapWidth, MapManager.MapHeight) * scale;
        (View.contentGroup.Style.Width, View.contentGroup.Style.Height) = (size.X, size.Y);
        var shown = land!.Size * scale;
        // Centres the land on the map. The corner is negative if the land is larger: land 1200
        // wide on a map 1000 wide starts at -100 at scale 1.
        var corner = (size - shown) / 2;
        (View.landImage.Style.Left, View.landImage.Style.Top) = (corner.X, corner.Y);
        (View.landImage.Style.Width, View.landImage.Style.Height) = (shown.X, shown.Y);
        View.contentGroup.Style.Translate = new Length2(-middle.X * scale, -middle.Y * scale);
        foreach (var mark in marks)
            mark.RefreshMapPosition(scale);
    }
}
