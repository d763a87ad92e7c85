using Veyra.Base.Authored;
using Veyra.Config;

namespace Veyra.World.Interaction;

/// <summary>Shows an item that falls to the ground and then flies to the player who gathered it.</summary>
static class FlyingFind
{
    /// <summary>Seconds for which the item rests on the ground.</summary>
    const float Rest = 0.25f;

    /// <summary>Seconds of the flight to the player.</summary>
    const float Flight = 0.35f;

    /// <summary>Maximum duration of the trail in seconds.</summary>
    const float Longest = 4;

    /// <summary>Height in metres above the player's feet at which the item disappears.</summary>
    const float Bag = 1.1f;

    static readonly int grounds = Layers.Mask("Grounds", "Default", "Bricks");

    internal static async Task Show(int item, Vector3 place, Transform gatherer, float delay)
    {
        await Frame.Delay(delay);
        if (!FlagData.PrefabDB.TryGetValue(ConfigLoader.ItemBaseMap.GetValueOrDefault(item)?.unitAssetFlag ?? 0, out var template)
            || await LoaderManager.InstantiateAsync(template) is not { } find)
            return;
        var trail = await EffectManager.PlayWithFreeTime("Effects/Trail.prefab", Longest, find.Transform);
        var ground = Engine.Physics.PhysicsWorld.Ray(place, -Vector3.UnitY, out var hit, 8, grounds) ? hit.Point.Y : place.Y - 4;
        var fallTime = MathF.Sqrt(2 * Math.Max(place.Y - ground, 0.1f) / 9.81f);
        for (var time = 0f; time < fallTime + Rest + Flight && gatherer.Alive() != null && find.Alive() != null; time += Time.Delta)
        {
            var fallen = place with { Y = Math.Max(place.Y - 4.905f * time * time, ground) };
            var share = Math.Clamp((time - fallTime - Rest) / Flight, 0, 1);
            find.Transform.Position = Vector3.Lerp(fallen, gatherer.Position + Vector3.UnitY * Bag, share * share);
            find.Transform.LocalScale = new Vector3(1.3f - 0.8f * share);
            await Frame.Next();
        }
        EffectManager.Free(trail);
        find.Alive()?.Destroy();
    }
}
