using CitySim.Core;
using Engine.Sound;
using Engine.Sound.Mixing;

namespace CitySim.Traffic.Parking;

/// <summary>Plays the sounds of parking cars: engine off, door, engine on. Missing sounds are skipped.</summary>
[UpdateIn<PresentationGroup>, Manual]
public sealed class ParkingSoundSystem : GameSystem
{
    /// <summary>Distance in metres within which the sounds are heard.</summary>
    const float Near = 30;

    Query cars = null!;

    public SoundClip? Stop { get; set; }

    /// <summary>Kinds of cars by model number, for the pitch of their doors. If empty, all doors sound alike.</summary>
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
        var ear = World.CullPoint;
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
