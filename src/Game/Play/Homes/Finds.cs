using Veyra.Config;
using Veyra.Protocol;
using SceneObject = Engine.SceneObject;

namespace Veyra.Play.Homes;

/// <summary>Shows the items on the shelves of the current home.</summary>
sealed class Finds
{
    /// <summary>Name of the object that contains the places for items, in the order of their numbers.</summary>
    const string Places = "Finds";

    /// <summary>Size in metres of the marker above a free place.</summary>
    const float MarkSize = 0.24f;

    const int MarkPixels = 128;

    readonly List<SceneObject> shown = [];
    readonly List<PlaceTeraturePromptWidget> marks = [];
    int version;

    internal GetAllPlaceRes? Placed { get; private set; }

    static Transform? Shelves => Scene.FindByName(Places).Alive()?.Transform;

    internal async Task Fetch()
    {
        if (await NetCmd.GetAllPlace(new GetAllPlaceReq()) is { } answer && answer.IsOk())
            Show(answer.Data);
    }

    /// <summary>Shows the items. The message is copied, because it may be reused.</summary>
    internal void Show(GetAllPlaceRes placed)
    {
        Clear();
        Placed = new GetAllPlaceRes();
        Placed.CloneFrom(placed);
        if (Shelves is not { } shelves)
            return;
        for (var i = 0; i < placed.PointList.Count && i < shelves.Children.Count; i++)
            if (placed.PointList[i].NowItem is { } item)
                Put(item.ItemId, shelves.Children[i], version).Forget();
            else if (HouseManager.IsAtHome)
                Mark(shelves.Children[i], version).Forget();
    }

    internal bool IsNear(Vector3 place, float reach)
    {
        if (Placed is not { PointList.Count: > 0 and var count } || Shelves is not { } shelves)
            return false;
        for (var i = 0; i < count && i < shelves.Children.Count; i++)
            if (Vector3.DistanceSquared(shelves.Children[i].Position with { Y = place.Y }, place) < reach * reach)
                return true;
        return false;
    }

    /// <summary>Returns the model of an item, or null if it can't be displayed.</summary>
    internal static string? ModelOf(int item) =>
        Base.Authored.FlagData.PrefabDB.GetValueOrDefault(ConfigLoader.ItemBaseMap.GetValueOrDefault(item)?.unitAssetFlag ?? 0);

    internal void Clear()
    {
        version++;
        Placed = null;
        foreach (var thing in shown)
            thing.Alive()?.Destroy();
        shown.Clear();
        MuiUtil.ClearWidgets(marks);
    }

    /// <summary>Shows the owner which places are free.</summary>
    async Task Mark(Transform at, int asked)
    {
        if (await UIManager.CreateWidget<PlaceTeraturePromptWidget>() is not { } mark)
            return;
        if (asked != version || at.Alive() == null)
        {
            mark.Clear();
            return;
        }
        marks.Add(mark);
        var sign = new SceneObject("FreePlace", at);
        shown.Add(sign);
        var plane = sign.Add<SceneUi>();
        await plane.Init(new Vector3(0, MarkSize / 2, 0), new Vector3(MarkSize, MarkSize, 1), default, rtSize: MarkPixels);
        await plane.AddUI(mark);
    }

    async Task Put(int item, Transform at, int asked)
    {
        if (await LoaderManager.InstantiateAsync(ModelOf(item), at.Position, at.Rotation, Vector3.One, at) is not { } thing)
            return;
        if (asked == version)
            shown.Add(thing);
        else
            thing.Destroy();
    }
}
