using CitySim.Traffic;
using Engine.Drawing;

namespace CitySim.Transit;

/// <summary>Draws the open doors of buses and trams at their stops.</summary>
[UpdateIn<PresentationGroup>, Manual]
public sealed class OpenDoorDrawSystem : GameSystem
{
    Query vehicles = null!;
    MovingCopies? copies;

    public MeshLevel[] Doorway
    {
        set
        {
            copies = new SceneObject("Doors").Add<MovingCopies>();
            copies.Levels = value;
            copies.Shadows = ShadowMode.None;
        }
    }

    protected override void OnCreate() => vehicles = Query().All<TrafficPublicIdleComponent, TrafficTemplate, LocalTransform>();

    protected override void OnUpdate()
    {
        if (copies == null)
            return;
        copies.Clear();
        foreach (var rows in vehicles)
        {
            var idles = rows.Read<TrafficPublicIdleComponent>();
            var transforms = rows.Read<LocalTransform>();
            foreach (var i in rows)
            {
                if (idles[i].StationState != StationState.Proccesing)
                    continue;
                var kind = rows.Read<TrafficTemplate>()[i].Kind;
                var place = Matrix4x4.CreateFromQuaternion(transforms[i].Rotation);
                place.Translation = transforms[i].Position;
                foreach (var door in kind.Doors)
                    copies.Add(new MovingCopy(Matrix4x4.CreateTranslation(kind.Size.X / 2, 0, door.Z) * place));
            }
        }
    }

    protected override void OnStopRunning() => copies?.Clear();

    protected override void OnDestroy() => copies?.Object.Alive()?.DestroyNow();
}
