using Veyra.Config;
using Veyra.Protocol;
using SceneObject = Engine.SceneObject;

namespace Veyra.Play.Homes;

/// What stands on the shelves of the home in which the player is.
sealed class Finds
{
    /// The object of each inside that holds its places, by their numbers.
    const string Places = "Finds";

    readonly List<SceneObject> shown = [];
    int version;

    internal GetAllPlaceRes? Placed { get; private set; }

    static Transform? Shelves => Scene.FindByName(Places).Alive()?.Transform;

    internal async Task Fetch()
    {
        if (await NetCmd.GetAllPlace(new GetAllPlaceReq()) is { } answer && answer.IsOk())
            Show(answer.Data);
    }

    /// The message may be used again.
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

    /// Null for what can't be put anywhere.
    internal static string? ModelOf(int item) =>
        Base.Authored.FlagData.PrefabDB.GetValueOrDefault(ConfigLoader.ItemBaseMap.GetValueOrDefault(item)?.unitAssetFlag ?? 0);

    internal void Clear()
    {
        version++;
        Placed = null;
        foreach (var thing in shown)
            thing.Alive()?.Destroy();
        shown.Clear();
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
