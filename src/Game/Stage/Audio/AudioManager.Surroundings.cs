using Engine.Sound.Mixing;
using Veyra.Config;
using SceneObject = Engine.SceneObject;

namespace Veyra.Stage.Audio;

public sealed partial class AudioManager
{
    /// <summary>Amount of snow on the streets, from 0 to 1, from which footsteps sound like snow.</summary>
    const float DeepSnow = 0.4f;

    const string OutdoorBed = "Amb_2D_InDoor_Traffic";

    /// <summary>Sound parameters of the weather, in the order of the parameters of <see cref="OnChangeWeather"/>.</summary>
    static readonly string[] weather =
        ["rtpc_Weather_Wind", "rtpc_Weather_Rain", "rtpc_Weather_Hail", "rtpc_Weather_Snow", "rtpc_Weather_Thunder"];

    float lastHour = -1;

    static AudioEnvironment? Area => RowOf(ConfigLoader.AudioEnvironmentMap);

    /// <summary>Starts the background noise of the city. Has no effect if it is already playing.</summary>
    public static void InitEnvironmentSound()
    {
        SetTimeOfDay(DayTimeManager.Hour);
        PlayAmbientSound(OutdoorBed);
    }

    public static void StopEnvironmentSound() => StopAmbientSound(OutdoorBed);

    public static void SetTimeOfDay(float timeOfDay) => SetRtpcValue(Area?.rTPC_TimeOfDay, timeOfDay);

    public static void SetAreaDensity(float density) => SetRtpcValue(Area?.rTPC_Weight, density);

    public static void PlayAmbientSound(string? audioName) => Play2DAudio(audioName);

    public static void StopAmbientSound(string? audioName) => Stop(audioName, null, 2);

    /// <summary>Sets the intensity of the weather's sounds. All values are from 0 to 1.</summary>
    public static void OnChangeWeather(float wind, float rain, float hail, float snow, float thunder)
    {
        Mixer.SetParameter(weather[0], wind);
        Mixer.SetParameter(weather[1], rain);
        Mixer.SetParameter(weather[2], hail);
        Mixer.SetParameter(weather[3], snow);
        Mixer.SetParameter(weather[4], thunder);
    }

    public static void SetDeathState() => SetState(System?.state_Death);

    public static void SetHealthState(HealthState healthState) =>
        SetState(healthState == HealthState.LowHealth ? System?.state_LowHealth : System?.state_NormalHealth);

    /// <summary>Switches to the muffled sound under water.</summary>
    public static void CameraEnterWater()
    {
        SetState(System?.state_CameraPosition_Underwater);
        PlayAmbientSound(RowOf(ConfigLoader.AudioEnvUnderwaterMap)?.sound);
    }

    public static void CameraExitWater()
    {
        SetState(System?.state_CameraPosition_Outdoor);
        Stop2DAudio(RowOf(ConfigLoader.AudioEnvUnderwaterMap)?.sound);
    }

    /// <summary>Plays a footstep with the sound of the ground.</summary>
    public static void PlayFootStepSound(int characterId, Controller controller, SceneObject? steppedObject, SceneObject emitter)
    {
        var water = controller.GetComp<WaterDetectionComp>();
        // There are no footsteps while swimming.
        if (!IsInstanced || water is { IsInWater: true } || RowOf(ConfigLoader.AudioAnimationMap, characterId) is not { } sounds)
            return;
        var depth = water?.InWaterDepth ?? 0;
        var material = depth > 0.02f ? AudioMaterialType.Water
            : ConstDataManager.GetAudioMaterialType(steppedObject, controller.Transform.Position);
        if (material == AudioMaterialType.Water)
            SetRtpcValue(RowOf(ConfigLoader.AudioMaterialSwitchMap, (int)material)?.rTPC_WaterDepth, depth, emitter);
        else if (Engine.Drawing.Graphics.Daylight.Snow > DeepSnow
            && Engine.Sound.SoundRooms.At(controller.Transform.Position) is not { IsOpen: false })
            material = AudioMaterialType.Snow;
        SetSwitch(material == AudioMaterialType.Default ? AudioMaterialType.Concrete : material, emitter);
        Play3DAudioAt(controller.IsWalking ? sounds.walkSound : sounds.runSound, emitter);
    }

    protected override void OnUpdate(float deltaTime)
    {
        MusicMood.Update();
        var hour = DayTimeManager.Hour;
        if (MathF.Abs(hour - lastHour) < 0.1f)
            return;
        lastHour = hour;
        SetTimeOfDay(hour);
    }

    static void OnStep(Controller controller, SceneObject ground) => PlayFootStepSound(People, controller, ground, controller.Object);
}
