using Engine.Assets;

namespace Engine.Animation;

/// <summary>
/// A timeline: tracks with clips at fixed times. The <see cref="TimelinePlayer"/> decides which object each track affects.
/// </summary>
public sealed class TimelineAsset : DataAsset
{
    public TimelineTrack[] Tracks = [];

    public float Length => Tracks.SelectMany(static track => track.Clips).Select(static clip => clip.End).DefaultIfEmpty().Max();
}
