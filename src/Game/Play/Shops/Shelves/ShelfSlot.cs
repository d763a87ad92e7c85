using Veyra.Base.Authored;
using SceneObject = Engine.SceneObject;

namespace Veyra.Play.Shops;

/// A good with its model. Chosen, it comes forward and turns.
sealed class ShelfSlot(Transform place, Vector3 ahead, ShopGoodData good)
{
    /// Metres that it comes forward and up, seconds that it takes, and degrees by which it turns in one.
    const float Forward = 0.26f, Up = 0.06f, Duration = 0.3f, Spin = 30;

    readonly SceneObject root = new("Good", place);
    float share, turn;
    bool isGone;

    internal ShopGoodData Good => good;

    /// Where it is seen.
    internal Vector3 Middle => root.Transform.Position + new Vector3(0, 0.08f, 0);

    internal async Task Load()
    {
        var path = good.ShopGoodCfg.displayPrefab is { Length: > 0 } own ? own
            : FlagData.PrefabDB.GetValueOrDefault(good.ItemBase?.unitAssetFlag ?? 0);
        if (path == null || await LoaderManager.LoadAssetAsync<Template>(path) is not { } template || isGone)
            return;
        await template.InstantiateAsync(root.Transform);
    }

    internal void Update(float deltaTime, bool isChosen)
    {
        var goal = isChosen ? 1 : 0;
        if (share == goal && !isChosen)
            return;
        share = goal > share ? Math.Min(share + deltaTime / Duration, 1) : Math.Max(share - deltaTime / Duration, 0);
        turn = isChosen ? turn + Spin * deltaTime : share == 0 ? 0 : turn;
        var eased = share * (2 - share);
        root.Transform.Position = place.Position + ahead * (Forward * eased) + new Vector3(0, Up * eased, 0);
        root.Transform.LocalRotation = Angles.ToRotation(new Vector3(0, turn * eased, 0));
    }

    internal void Clear()
    {
        isGone = true;
        if (root.Alive() != null)
            root.Destroy();
    }
}
