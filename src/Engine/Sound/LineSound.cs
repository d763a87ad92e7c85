namespace Engine.Sound;

/// <summary>
/// A sound along a line, such as a coast or a river. It is played at the point of the line that is nearest to the listener.
/// </summary>
public sealed class LineSound : Behaviour
{
    PlayingSound playing;

    /// <summary>Group for the volume of all line sounds.</summary>
    public static SoundGroup Group { get; set; } = new("Lines");

    public SoundClip? Clip { get; set; }

    public Vector3 From { get; set; }

    public Vector3 To { get; set; }

    public float FullWithin { get; set; } = 12;

    public float HeardWithin { get; set; } = 160;

    protected override void Update()
    {
        if (Clip == null)
            return;
        var way = To - From;
        var share = Math.Clamp(Vector3.Dot(Sounds.ListenerPosition - From, way) / way.LengthSquared(), 0, 1);
        var place = From + way * share;
        if (Vector3.Distance(place, Sounds.ListenerPosition) > HeardWithin)
            playing.Stop(1);
        else if (playing.IsPlaying)
            playing.MoveTo(place);
        else
            playing = Sounds.Play(Clip, new SoundSettings
                { IsLooping = true, Position = place, FullWithin = FullWithin, HeardWithin = HeardWithin, Group = Group });
    }

    protected override void OnDisable() => playing.Stop(1);
}
