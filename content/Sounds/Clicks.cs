namespace Soundscape;

/// <summary>Makes the sounds of the interface: wooden bars for buttons and coins for money, on the notes of the music.</summary>
static class Clicks
{
    /// <summary>The sounds with their notes and the seconds in which each note fades. Note 0 is a rest.</summary>
    static readonly (string Name, SoundKind Kind, float Fade, int[] Notes)[] all =
    [
        ("UI_Hover", SoundKind.Hover, 0.012f, [81]), ("UI_Scroll", SoundKind.Hover, 0.009f, [78]),
        ("UI_Click", SoundKind.Click, 0.022f, [74]), ("UI_Back", SoundKind.Click, 0.03f, [69]),
        ("UI_Open", SoundKind.Click, 0.04f, [66, 74]), ("UI_Close", SoundKind.Click, 0.04f, [74, 66]),
        ("UI_Toggle_On", SoundKind.Click, 0.022f, [74, 78]), ("UI_Toggle_Off", SoundKind.Click, 0.022f, [74, 69]),
        ("UI_Refuse", SoundKind.Click, 0.04f, [62, 62]), ("UI_Success", SoundKind.Reward, 0.12f, [74, 78, 81]),
        ("UI_Money", SoundKind.Reward, 0.1f, [86, 90]), ("Phone_Ring", SoundKind.Reward, 0.16f, [74, 78, 81, 78, 0, 74, 78, 81, 78]),
        ("UI_MoneyChange_S", SoundKind.Hover, 0.01f, [81, 0, 81, 0, 83, 0, 81]), ("UI_MoneyChange_S_Stop", SoundKind.Reward, 0.08f, [86]),
        ("UI_MoneyChange_M", SoundKind.Hover, 0.01f, [81, 0, 83, 0, 81, 0, 83, 0, 85, 0, 83]),
        ("UI_MoneyChange_M_Stop", SoundKind.Reward, 0.1f, [86, 90]),
        ("UI_MoneyChange_L", SoundKind.Hover, 0.01f, [81, 0, 83, 0, 85, 0, 83, 0, 86, 0, 85, 0, 88, 0, 86]),
        ("UI_MoneyChange_L_Stop", SoundKind.Reward, 0.14f, [81, 86, 90, 93]),
        // A can that falls, rolls and comes to rest.
        ("UI_Event_VendingMachine_AfterBuy", SoundKind.Click, 0.03f, [76, 0, 0, 64, 69, 0, 67, 0, 69, 71]),
        ("UI_Enter", SoundKind.Reward, 0.5f, [62, 69, 74, 78, 81]), ("UI_DeathMenu_spawn", SoundKind.Reward, 0.6f, [69, 65, 62, 57]),
        ("Alarm", SoundKind.Reward, 0.1f, [86, 81, 86, 81, 0, 86, 81, 86, 81]),
        // One note a second; the last is higher.
        ("Race_Count", SoundKind.Reward, 0.2f, [62, 0, 0, 0, 0, 0, 0, 62, 0, 0, 0, 0, 0, 0, 62, 0, 0, 0, 0, 0, 0, 74]),
    ];

    internal static IEnumerable<Sound> All => all.Select(static row => new Sound(row.Name, row.Kind, random =>
    {
        var step = Math.Clamp(row.Fade * 1.6f, 0.05f, 0.14f);
        var sound = new Ring(step * row.Notes.Length + row.Fade * 8 + 0.05f);
        for (var i = 0; i < row.Notes.Length; i++)
            if (row.Notes[i] > 0)
                Strike(sound, random, i * step, Music.Pitch(row.Notes[i]), row.Fade,
                    isCoin: row.Name.Contains("Money") && row.Kind == SoundKind.Reward);
        return sound;
    }));

    /// <summary>Adds a note. The noise of the stroke comes before its tone.</summary>
    static void Strike(Ring sound, Random random, float at, float pitch, float fade, bool isCoin)
    {
        if (isCoin)
            sound.Noise(random, at, 1500, 11000, .0025f, .003f, .35f).Clang(at, pitch, fade, .5f);
        else
            Knock(sound, random, at, pitch, fade, 1);
    }

    /// <summary>Adds a wooden bar that is struck on a table: the noise of the stroke, and then the tones of the bar.</summary>
    internal static Ring Knock(Ring sound, Random random, float at, float pitch, float fade, float loudness)
    {
        var tone = at + .002f;
        sound.Noise(random, at, 1500, 8000, .004f, .004f, loudness).Noise(random, at, 400, 1800, .004f, .012f, 1.5f * loudness)
            .Ping(tone, pitch * 1.71f, fade * .7f, .4f * loudness).Ping(tone, pitch * 2.43f, fade * .6f, .35f * loudness);
        Music.AddWoodenBar(sound, tone, pitch, fade, .6f * loudness, mallet: .6f, ring: 2);
        return sound;
    }
}
