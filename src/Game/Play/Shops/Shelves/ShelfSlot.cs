using Veyra.Base.Authored;
using SceneObject = Engine.SceneObject;

namespace Veyra.Play.Shops;

/// <summary>A good on a shelf with its model. While selected, it moves forward and rotates.</summary>
sealed class ShelfSlot(Transform place, Vector3 ahead, ShopGoodData good)
{
    /// <summary>Distance in metres by which the selected good moves forward.</summary>
    const float Forward = 0.26f;

    /// <summary>Distance in metres by which the selected good moves up.</summary>
    const float Up = 0.06f;

    /// <summary>Duration of the movement in seconds.</summary>
    const float Duration = 0.3f;

    /// <summary>Speed of the rotation in degrees per second.</summary>
    const float Spin = 30;

    readonly SceneObject root = new("Good", place);
    float share, turn;
    bool isGone;

    internal ShopGoodData Good => good;

    /// <summary>Position of the good's centre in the world.</summary>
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
