using Engine.Assets;

namespace Engine.Animation;

/// What happens when: tracks with clips. Who plays it says whom each track is about.
public sealed class TimelineAsset : DataAsset
{
    public TimelineTrack[] Tracks = [];

    public float Length => Tracks.SelectMany(static track => track.Clips).Select(static clip => clip.End).DefaultIfEmpty().Max();
}
