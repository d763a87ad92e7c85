using Veyra.Protocol;

namespace Veyra.Server.World;

/// The vehicles of a scene, and who is told of which. Most of them stand at their kerbs, so nobody looks through all.
sealed class Fleet
{
    const float CellSize = 64;

    /// In frames: so often one looks for standing vehicles that have come near.
    const int LookInterval = 10;

    readonly Dictionary<ulong, Vehicle> all = [];
    readonly Dictionary<(int, int), List<Vehicle>> homes = [];

    /// Those with news, on the way, left somewhere, or dead.
    readonly List<Vehicle> stirring = [];
    readonly List<Vehicle> lost = [];

    internal IEnumerable<Vehicle> Vehicles => all.Values;

    internal void Add(Vehicle vehicle)
    {
        all.Add(vehicle.Entity, vehicle);
        if (!vehicle.HasKerb)
            return;
        var cell = CellOf(vehicle.Place);
        if (!homes.TryGetValue(cell, out var there))
            homes[cell] = there = [];
        there.Add(vehicle);
    }

    /// Who sees it hears that it is gone.
    internal void Remove(Vehicle vehicle)
    {
        vehicle.IsGone = true;
        all.Remove(vehicle.Entity);
        foreach (var there in homes.Values)
            if (there.Remove(vehicle))
                return;
    }

    /// All of them are gone.
    internal void Clear()
    {
        foreach (var vehicle in all.Values)
            vehicle.IsGone = true;
        all.Clear();
        homes.Clear();
    }

    /// Those on the way, or left somewhere, in the last frame.
    internal IEnumerable<Vehicle> Stirring => stirring;

    internal Vehicle? Find(ulong entity) => all.GetValueOrDefault(entity);

    /// Before everybody is told.
    internal void Gather()
    {
        stirring.Clear();
        foreach (var vehicle in all.Values)
            if (vehicle.HasNews || vehicle.IsRidden || vehicle.IsAway || vehicle.IsDead)
                stirring.Add(vehicle);
    }

    internal void ForgetNews()
    {
        foreach (var vehicle in stirring)
            vehicle.ForgetNews();
    }

    internal void Tell(Citizen to, FrameDataUpdate update)
    {
        var eye = to.Role.Place;
        foreach (var vehicle in stirring)
            if (!TellOfNew(vehicle) && vehicle.HasNews && to.SeenVehicles.Contains(vehicle))
                update.Vehicles.ApplyOneData(vehicle.News);
        // Not everybody in the same frame.
        if ((update.Frame + to.Entity) % LookInterval != 0 && update.Frame > 1)
            return;
        const float sight = 150;
        var (left, bottom) = CellOf(eye - new Vector3(sight));
        var (right, top) = CellOf(eye + new Vector3(sight));
        for (var x = left; x <= right; x++)
            for (var y = bottom; y <= top; y++)
                if (homes.TryGetValue((x, y), out var there))
                    foreach (var vehicle in there)
                        TellOfNew(vehicle);
        lost.Clear();
        foreach (var vehicle in to.SeenVehicles)
            if (!vehicle.IsSeenFrom(eye, isKnown: true))
                lost.Add(vehicle);
        foreach (var vehicle in lost)
        {
            to.SeenVehicles.Remove(vehicle);
            update.RemoveEntity.Add(vehicle.Entity);
        }

        bool TellOfNew(Vehicle vehicle)
        {
            if (to.SeenVehicles.Contains(vehicle) || !vehicle.IsSeenFrom(eye, isKnown: false))
                return false;
            to.SeenVehicles.Add(vehicle);
            update.Vehicles.ApplyOneData(vehicle.State);
            return true;
        }
    }

    static (int, int) CellOf(Vector3 place) => ((int)MathF.Floor(place.X / CellSize), (int)MathF.Floor(place.Z / CellSize));
}
