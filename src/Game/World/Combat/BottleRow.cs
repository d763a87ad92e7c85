namespace Veyra.World.Combat;

/// <summary>A row of bottles for target practice.</summary>
public sealed class BottleRow : Behaviour
{
    const int Count = 5;

    /// <summary>Distance between two bottles in metres.</summary>
    const float Apart = 0.42f;

    /// <summary>Height in metres of the board on which the bottles stand.</summary>
    const float Board = 0.03f;

    /// <summary>Distance in metres within which a shot counts as target practice.</summary>
    const float Range = 20;

    /// <summary>Cosine of the largest angle by which a shot may miss the bottles and still count as target practice.</summary>
    const float Aimed = 0.8f;

    static readonly List<BottleRow> rows = [];

    /// <summary>Returns true if the shot is aimed at a row of bottles. Such shots neither scare people nor alert the police.</summary>
    internal static bool IsMeant(Vector3 muzzle, Vector3 direction)
    {
        foreach (var row in rows)
            if (row.Transform.Position - muzzle is var way && way.Length() is > 0.01f and < Range
                && Vector3.Dot(way, direction) > Aimed * way.Length())
                return true;
        return false;
    }

    protected override void Start()
    {
        rows.Add(this);
        Fill().Forget();
    }

    protected override void OnDestroy() => rows.Remove(this);

    async Task Fill()
    {
        for (var i = 0; i < Count && this.Alive() != null; i++)
            if (await LoaderManager.InstantiateAsync("Items/Weapons/Bottle.prefab") is { } bottle)
            {
                bottle.Transform.SetParent(Transform, keepWorldPose: false);
                bottle.Transform.SetLocalPose(new Vector3((i - (Count - 1) / 2f) * Apart, Board, 0), System.Numerics.Quaternion.Identity);
                bottle.Get<Engine.Physics.BoxCollider>()!.Refresh();
            }
    }
}
