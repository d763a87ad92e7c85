using Engine.Sound.Mixing;

namespace Veyra.Stage.Audio;

public sealed partial class AudioManager
{
    const string WebSound = "VoiceInput_3D";

    WebSounds web = new(WebSounds.Handler());

    /// <summary>Plays an MP3 file from the web. Only hosts listed in the sound settings are allowed.</summary>
    public static void Play3DSoundFromWeb(string audioUrl, SceneObject emitter) => PlayFromWeb(audioUrl, emitter).Forget();

    public static void Play2DSoundFromWeb(string audioUrl) => PlayFromWeb(audioUrl, null).Forget();

    static async Task PlayFromWeb(string address, SceneObject? emitter)
    {
        if (p_instance is not { } manager)
            return;
        try
        {
            // Runs in the background, because the decoder first reads the whole file.
            var samples = await Task.Run(async () => new Mp3Samples(await manager.web.Fetch(address)));
            Mixer.Play(WebSound, samples, emitter);
        }
        catch (Exception exception)
        {
            MLog.Error?.Log(LogModule.Audio + "Error loading audio file: " + exception.Message);
        }
    }
}
