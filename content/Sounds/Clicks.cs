namespace Soundscape;

/// The interface answers with soft wood, on the notes of the music.
static class Clicks
{
    /// Notes one after the other, and how long each sounds.
    static readonly (string Name, float Loudness, float Fade, int[] Notes)[] all =
    [
        ("UI_Hover", -38, 0.012f, [81]), ("UI_Click", -30, 0.022f, [74]), ("UI_Back", -30, 0.03f, [69]), ("UI_Open", -30, 0.04f, [66, 74]),
        ("UI_Close", -30, 0.04f, [74, 66]), ("UI_Refuse", -30, 0.04f, [62, 62]), ("UI_Success", -26, 0.12f, [74, 78, 81]), ("UI_Money", -26, 0.1f, [86, 90]),
        ("UI_Enter", -24, 0.5f, [62, 69, 74, 78, 81]), ("UI_DeathMenu_spawn", -24, 0.6f, [57, 53, 50, 38]),
    ];

    internal static void Add(IOutput output)
    {
        foreach (var (name, loudness, fade, notes) in all)
        {
            var step = Math.Clamp(fade * 1.6f, 0.05f, 0.14f);
            var sound = new Ring(step * notes.Length + fade * 8 + 0.05f);
            for (var i = 0; i < notes.Length; i++)
                Music.AddWoodenBar(sound, i * step, Music.Pitch(notes[i]), fade, 1);
            SoundRecipe.Write(output, name, loudness, sound);
        }
    }
}
