using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace Veyra.World.Vehicles;

/// <summary>Updates the engine and tyre sounds of vehicles each frame.</summary>
public static class VehicleAudio
{
    /// <summary>Speed of sound in metres per second.</summary>
    const float SpeedOfSound = 343.3f;

    /// <summary>Exaggeration of the pitch change of passing cars.</summary>
    const float DopplerFactor = 2;

    /// <summary>Speed in kilometres per hour below which tyres are silent.</summary>
    const float LeastSpeed = 5;

    /// <summary>Distance in metres within which the pitch of passing cars changes.</summary>
    const float DopplerReach = 50;

    const float LeastBrake = 0.1f;

    extension(AudioManager)
    {
        public static void UpdateVehicleAudio(int vehicleId, SceneObject emitter, Vehicle car, float brakeInput)
        {
            if (!AudioManager.IsInstanced || car.VehicleEngineComp is not { engineRunning: true } engine
                || AudioManager.RowOf(ConfigLoader.AudioVehicleMap, vehicleId) is not { } row)
                return;
            AudioManager.SetRtpcValue(row.rTPC_Speed, car.speed, emitter);
            if (car.Driver != null)
            {
                AudioManager.SetRtpcValue(row.rTPC_RPM, engine.engineRPM, emitter);
                AudioManager.SetRtpcValue(row.rTPC_Throttle, engine.throttleInput, emitter);
            }
            if (brakeInput > LeastBrake)
                AudioManager.PlayBreakSound(vehicleId, emitter);
            else
                AudioManager.StopBreakSound(vehicleId, emitter);
            if (car.speed > LeastSpeed && engine.IsAleastOneWheelGrounded())
                AudioManager.PlayTireNoiseSound(vehicleId, emitter);
            else
                AudioManager.StopTireNoiseSound(vehicleId, emitter);
        }

        public static void UpdateBoatAudio(int vehicleId, SceneObject emitter, Vehicle boat, float brakeInput) =>
            SetEngine(vehicleId, emitter, boat, boat.VehicleEngineComp.engineRPM);

        public static void UpdateAircraftAudio(int vehicleId, SceneObject emitter, Vehicle aircraft, float brakeInput) =>
            SetEngine(vehicleId, emitter, aircraft, aircraft.VehicleEngineComp.engineRPM);

        public static void UpdateHelicopterAudio(int vehicleId, SceneObject emitter, Vehicle helicopter, float mainRotorRPM) =>
            SetEngine(vehicleId, emitter, helicopter, mainRotorRPM);

        /// <summary>
        /// Changes the pitch of a passing car. The speed is in kilometres per hour, the velocities are in metres per second.
        /// </summary>
        public static void UpdateDoppler(SceneObject emitter, float speed, Vector3 listenerVelocity, Vector3 emitterVelocity)
        {
            const float fastest = SpeedOfSound / DopplerFactor;
            var way = Engine.Sound.Sounds.ListenerPosition - emitter.Transform.Position;
            var distance = way.Length();
            if (speed <= LeastSpeed || distance is >= DopplerReach or < 0.01f)
                return;
            var source = Math.Min(Vector3.Dot(emitterVelocity, way) / distance, fastest);
            var listener = Math.Min(Vector3.Dot(listenerVelocity, way) / distance, fastest);
            if (MathF.Abs(source) > speed)
                return;
            var ratio = Math.Min((SpeedOfSound + DopplerFactor * listener) / (SpeedOfSound + DopplerFactor * source), 16);
            if (ratio > 0)
                AudioManager.SetRtpcValue("rtpc_DopplerCar2Player", ratio, emitter);
        }
    }

    /// <summary>Updates the engine sound of vehicles without tyres.</summary>
    static void SetEngine(int vehicleId, SceneObject emitter, Vehicle vehicle, float rpm)
    {
        if (!AudioManager.IsInstanced || vehicle.Driver == null
            || AudioManager.RowOf(ConfigLoader.AudioVehicleMap, vehicleId) is not { } row)
            return;
        AudioManager.SetRtpcValue(row.rTPC_RPM, rpm, emitter);
        AudioManager.SetRtpcValue(row.rTPC_Throttle, vehicle.VehicleEngineComp.throttleInput, emitter);
        AudioManager.SetRtpcValue(row.rTPC_Speed, vehicle.speed, emitter);
    }
}
