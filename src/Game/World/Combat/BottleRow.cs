namespace Veyra.World.Combat;

/// Bottles side by side, to be shot at.
public sealed class BottleRow : Behaviour
{
    const int Count = 5;
    const float Apart = 0.42f, Board = 0.03f;

    protected override void Start() => Fill().Forget();

    async Task Fill()
    {
        for (var i = 0; i < Count && this.Alive() != null; i++)
            if (await LoaderManager.InstantiateAsync("Items/Weapons/Bottle.prefab") is { } bottle)
            {
                bottle.Transform.SetParent(Transform, keepWorldPose: false);
                bottle.Transform.SetLocalPose(new Vector3((i - (Count - 1) / 2f) * Apart, Board, 0), System.Numerics.Quaternion.Identity);
            }
    }
}
