using Engine.Sound.Mixing;

namespace Veyra.Stage.Audio;

public sealed partial class AudioManager
{
    /// <summary>Objects whose sounds are muted.</summary>
    static readonly HashSet<SceneObject> muted = [];

    /// <summary>
    /// Plays a sound without a position, for the interface and announcements. At its end, the event <paramref name="eventId"/> is raised
    /// with the sound's name.
    /// </summary>
    public static void Play2DAudio(string? audioName, string eventId = "") => Post(audioName, null, eventId);

    public static void Stop2DAudio(string? audioName) => Stop(audioName, null, UsualFade);

    /// <summary>Plays a sound that follows an object.</summary>
    public static void Play3DAudioAt(string? audioName, SceneObject? targetObj, string eventId = "")
    {
        if (string.IsNullOrEmpty(audioName))
            MLog.Warning?.Log(LogModule.Audio + "[AudioManager] Playing3DAudioAt Error: Empty audioName");
        else if (targetObj.Alive() is { } target && !muted.Contains(target))
            Post(audioName, target, eventId);
    }

    /// <summary>Plays a sound at an object, unless it is already playing there. Does nothing if the name is empty.</summary>
    public static void Play3DAudioAtNoOverlapping(string? audioName, SceneObject targetObj)
    {
        if (!string.IsNullOrEmpty(audioName) && !IsPlaying(audioName, targetObj))
            Play3DAudioAt(audioName, targetObj);
    }

    /// <summary>Plays a sound at a fixed position.</summary>
    public static uint Play3DAudioAtPos(string? audioName, Vector3 position)
    {
        if (!string.IsNullOrEmpty(audioName))
            return IsInstanced ? Mixer.Post(audioName, at: [position]) : 0;
        MLog.Warning?.Log(LogModule.Audio + "[AudioManager] Playing3DAudioAtPos Error: Empty audioName");
        return 0;
    }

    /// <summary>Plays a sound from the given second on.</summary>
    public static uint PlayAudioSeekPos(string? audioName, SceneObject? emitter, float seconds) =>
        IsInstanced && !string.IsNullOrEmpty(audioName) ? Mixer.Post(audioName, emitter, from: Math.Max(seconds, 0)) : 0;

    /// <summary>
    /// Plays a radio programme from the position it would have if it had been on the air since the start of the game's calendar.
    /// </summary>
    public static uint PlayRadio(string? radioName, float duration, SceneObject? emitter = null) =>
        PlayAudioSeekPos(radioName, emitter, duration > 0 && DayTimeManager.TimeRatio > 0
            ? (float)(DayTimeManager.ElapsedGameTime / DayTimeManager.TimeRatio % duration) : 0);

    /// <summary>Plays a looping sound so that all players hear the same part of it. The duration is in milliseconds.</summary>
    public static uint SyncAudioTime(string? eveName, SceneObject? emitter, int audioDuration)
    {
        if (audioDuration >= 1)
            return PlayAudioSeekPos(eveName, emitter, DayTimeManager.GetServerTimeStamp() % audioDuration / 1000f);
        MLog.Warning?.Log(LogModule.Audio + "[AudioManager] can't be synchronised, because its length is unknown: " + eveName);
        return 0;
    }

    /// <summary>
    /// Plays a collision sound. The speed of the impact is passed to the sound as a parameter, which can change its volume.
    /// </summary>
    public static void PlayCollisionSoundWithRtpc(string? audioName, string? rtpcName, Vector3 place, Vector3 normal, Vector3 velocity,
        AudioMaterialType? material = null)
    {
        if (!IsInstanced || string.IsNullOrEmpty(audioName))
            return;
        var hit = normal.LengthSquared() > 0 ? MathF.Abs(Vector3.Dot(velocity, Vector3.Normalize(normal))) : 0;
        PlayAt(audioName, place, emitter =>
        {
            SetRtpcValue(rtpcName, hit, emitter);
            if (material is { } known)
                SetSwitch(known, emitter);
        });
    }

    public static bool IsPlaying(string? audioName, SceneObject targetObject) =>
        !string.IsNullOrEmpty(audioName) && Mixer.IsPlaying(audioName, targetObject);

    public static void StopAudioOnGameObject(SceneObject targetObj, string? audioName, float seconds = UsualFade / 2) =>
        Stop(audioName, targetObj, seconds);

    public static void PauseAudioOnGameObject(SceneObject targetObj, string audioName) => Mixer.Pause(audioName, targetObj, UsualFade / 2);

    public static void ResumeAudioOnGameObject(SceneObject targetObj, string audioName) =>
        Mixer.Resume(audioName, targetObj, UsualFade / 2);

    public static void StopAllAudiosOnGameObject(SceneObject targetObj) => Mixer.StopAll(targetObj, UsualFade / 2);

    /// <summary>Stops all sounds of an object and prevents new ones until it is unmuted.</summary>
    public static void MuteGameObject(SceneObject targetObj)
    {
        muted.RemoveWhere(static thing => thing.IsDestroyed);
        muted.Add(targetObj);
        StopAllAudiosOnGameObject(targetObj);
    }

    public static void UnMuteGameObject(SceneObject targetObj) => muted.Remove(targetObj);

    /// <summary>
    /// Plays a sound on an object that is created for it and destroyed at its end. <paramref name="prepare"/> is called first.
    /// </summary>
    static void PlayAt(string? audioName, Vector3 place, Action<SceneObject> prepare)
    {
        if (!IsInstanced || string.IsNullOrEmpty(audioName))
            return;
        var emitter = new SceneObject("Sound");
        emitter.Transform.Position = place;
        prepare(emitter);
        Mixer.Post(audioName, emitter, emitter.Destroy);
    }

    static void Post(string? name, SceneObject? on, string eventId)
    {
        if (!IsInstanced || string.IsNullOrEmpty(name))
            return;
        Mixer.Post(name, on, eventId.Length == 0 ? null : Raise(eventId, name));
    }

    static Action Raise(string eventId, string name) => () => EventManager.SendEvent(new Event<string>(eventId), name);

    static void Stop(string? name, SceneObject? on, float seconds)
    {
        if (IsInstanced && !string.IsNullOrEmpty(name))
            Mixer.Stop(name, on, seconds);
    }
}
