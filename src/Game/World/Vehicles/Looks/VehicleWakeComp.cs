using Engine.Drawing;

namespace Veyra.World.Vehicles;

/// <summary>Shows splashes and waves when a vehicle falls into water or moves in it.</summary>
public sealed class VehicleWakeComp : VehicleComp
{
    const string Splash = "Effects/Plunge.prefab";

    /// <summary>Seconds between two checks whether the vehicle touches water. Standing vehicles are skipped.</summary>
    const float CheckTimeout = 0.1f;

    /// <summary>Falling speed in metres per second from which there is a splash.</summary>
    const float SplashFrom = 1.5f;

    /// <summary>Falling speed in metres per second for a splash of normal size.</summary>
    const float UsualFall = 7;

    /// <summary>Depth in metres beyond which a submerged vehicle makes no waves.</summary>
    const float Deep = 3;

    /// <summary>Radius in metres within which a moving vehicle stirs the water.</summary>
    const float RingRadius = 1.3f;

    /// <summary>Height in metres of the waves around a moving vehicle.</summary>
    const float RingHeight = 0.012f;

    Vector3 place;
    float timer, depth;
    bool isWet;

    public void OnUpdate()
    {
        if (isWet && depth < Deep)
        {
            var surface = place with { Y = place.Y + depth };
            if (ReferenceEquals(FilmedPlayer.Vehicle, OwnerVehicle))
                RingObstacles.Search(surface, OwnerVehicle.rb);
            ShallowWater.Stir(surface, RingRadius,
                RingHeight * MathF.Min(OwnerVehicle.speed / 10, 1) * MathF.Sin((float)(Time.Now % 1) * MathF.Tau));
        }
        if ((timer += Time.Delta) < CheckTimeout)
            return;
        var fall = (place.Y - OwnerVehicle.Transform.Position.Y) / timer;
        timer = 0;
        if (place == OwnerVehicle.Transform.Position)
            return;
        place = OwnerVehicle.Transform.Position;
        depth = WaterDetectionComp.DepthAt(place);
        if (depth > 0 && !isWet && fall is > SplashFrom and < BodyEffectsComp.Fastest)
        {
            var surface = place with { Y = place.Y + depth };
            EffectManager.PlayWithAutoFree(Splash, position: surface, scale: new Vector3(Math.Clamp(fall / UsualFall, 0.6f, 1.3f)))
                .Forget();
            AudioManager.Play3DAudioAtPos("Car_Splash", surface);
        }
        isWet = depth > 0;
    }

    protected override void OnAdd(ICompOwner owner)
    {
        base.OnAdd(owner);
        place = OwnerVehicle.Transform.Position;
        isWet = WaterDetectionComp.DepthAt(place) > 0;
    }
}
