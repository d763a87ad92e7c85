using Engine.Sound.Mixing;

namespace Veyra.Stage.Audio;

public sealed partial class AudioManager
{
    const string WebSound = "VoiceInput_3D";

    WebSounds web = new(WebSounds.Handler());

    /// An MP3 file from one of the hosts that the settings of the sound list.
    public static void Play3DSoundFromWeb(string audioUrl, SceneObject emitter) => PlayFromWeb(audioUrl, emitter).Forget();

    public static void Play2DSoundFromWeb(string audioUrl) => PlayFromWeb(audioUrl, null).Forget();

    static async Task PlayFromWeb(string address, SceneObject? emitter)
    {
        if (p_instance is not { } manager)
            return;
        try
        {
            // Off the main thread: the decoder first looks through the whole file.
            var samples = await Task.Run(async () => new Mp3Samples(await manager.web.Fetch(address)));
            Mixer.Play(WebSound, samples, emitter);
        }
        catch (Exception exception)
        {
            MLog.Error?.Log(LogModule.Audio + "Error loading audio file: " + exception.Message);
        }
    }
}
