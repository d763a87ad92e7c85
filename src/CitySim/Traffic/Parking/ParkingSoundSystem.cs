using CitySim.Core;
using Engine.Sound;
using Engine.Sound.Mixing;

namespace CitySim.Traffic.Parking;

/// Lets one hear who parks and who drives off: the engine goes off, a door falls shut, it starts again. A sound that is missing is
/// left out.
[UpdateIn<PresentationGroup>, Manual]
public sealed class ParkingSoundSystem : GameSystem
{
    /// Metres from the player's ear.
    const float Near = 30;

    Query cars = null!;

    public SoundClip? Stop { get; set; }

    /// By the number of the model. Without them all sound alike.
    public CarKind[] Kinds { get; set; } = [];

    public SoundClip? Door { get; set; }

    public SoundClip? Ignition { get; set; }

    protected override void OnCreate()
    {
        Require<CullPointTag>();
        Require(cars = Query().All<TrafficTag, TrafficParkingComponent, LocalTransform>());
    }

    protected override void OnUpdate()
    {
        var ear = World.Read<LocalTransform>(World.EntityOf<CullPointTag>()).Position;
        foreach (var rows in cars)
        {
            var parkings = rows.Write<TrafficParkingComponent>();
            var transforms = rows.Read<LocalTransform>();
            foreach (var i in rows)
            {
                if (parkings[i].Heard == parkings[i].State)
                    continue;
                parkings[i].Heard = parkings[i].State;
                var clip = parkings[i].State switch
                {
                    ParkingState.StoppingEngine => Stop,
                    ParkingState.Standing or ParkingState.GettingIn => Door,
                    ParkingState.StartingEngine => Ignition,
                    _ => null,
                };
                if (clip != null && Vector3.Distance(transforms[i].Position, ear) < Near)
                    Sounds.Play(clip, new SoundSettings
                    {
                        Position = transforms[i].Position, FullWithin = 2, HeardWithin = Near,
                        Volume = 0.6f, Pitch = (0.94f + 0.12f * Random.Shared.NextSingle())
                            * (clip == Door ? CarVoice.Of(World, Kinds, rows.Entities[i]).DoorPitch : 1), Group = Mixer.GroupOf("Vehicles"),
                    });
            }
        }
    }
}
