using Engine.Animation;
using Engine.Drawing;

namespace CitySim.Crowd;

/// <summary>Precomputed poses of all movements of the crowd, so that people need no bones at run time.</summary>
public sealed class CrowdPoses
{
    /// <summary>Frames per second of movements other than walking and running.</summary>
    const float FramesPerSecond = 12;

    /// <summary>Frames of one double step.</summary>
    const int FramesOfStep = 32;

    /// <summary>Number of pictures of one double step for distant people.</summary>
    const int PicturesOfStep = 8;

    /// <summary>Seconds of the transition between two movements.</summary>
    internal const float ShortChange = 0.25f;

    /// <summary>Seconds of the transition between standing and sitting.</summary>
    const float LongChange = SeatedPose.Changing;

    readonly Track[][] tracks;

    public CrowdPoses(CrowdCatalogue catalogue)
    {
        Catalogue = catalogue;
        var baker = new PoseBaker(catalogue.Bones, catalogue.Parents);
        tracks = Array.ConvertAll(catalogue.Figures, figure =>
        {
            var pictures = 0;
            return Array.ConvertAll(figure.Clips, clip =>
            {
                var way = clip.Ways.Length > 0 ? clip.Ways[^1].Z : 0;
                var count = way > 0 ? FramesOfStep : Math.Max((int)(clip.Length * FramesPerSecond), 1);
                var track = new Track(baker.Add(clip, figure.Outfits[0].Levels[0].Mesh.Data.BoneOffsets, count), count, clip.Length, way,
                    clip.IsLooping, pictures, way > 0 ? PicturesOfStep : 1);
                pictures += track.Pictures;
                return track;
            });
        });
        Poses = baker.Bake();
        Afar = new PeopleAfar(catalogue, Array.ConvertAll(tracks, moves => moves.SelectMany(static track => track.PicturedFrames)
            .Select(baker.PoseAt).ToArray()));
    }

    /// <summary>The people whose poses these are.</summary>
    public CrowdCatalogue Catalogue { get; }

    public BakedPoses Poses { get; }

    internal PeopleAfar Afar { get; }

    /// <summary>Returns the number of the picture that shows a distant person.</summary>
    internal uint PictureOf(in AnimationStateComponent animation, in PedestrianSkinComponent skin)
    {
        var track = tracks[skin.Figure][(int)animation.Move];
        return Afar.PictureOf(skin, track.FirstPicture + Math.Min((int)(animation.Share * track.Pictures), track.Pictures - 1));
    }

    /// <summary>Advances a person's movement. Steps follow the speed, so that the feet don't slide.</summary>
    public void Advance(ref AnimationStateComponent animation, int figure, CrowdMove move, float speed, float seconds)
    {
        if (move != animation.Move)
        {
            animation.LastFrame = FrameOf(tracks[figure][(int)animation.Move], animation.Share, out _);
            animation.Change = 0;
            // A person who starts to walk begins with the first foot.
            animation.Share = 0;
        }
        var isLong = move == CrowdMove.Sit || animation.Move == CrowdMove.Sit;
        animation.Move = move;
        animation.Change = MathF.Min(animation.Change + seconds / (isLong ? LongChange : ShortChange), 1);
        var track = tracks[figure][(int)move];
        animation.Share += track.Way > 0 ? speed * seconds / track.Way : seconds / track.Length;
        animation.Share = track.IsLooping ? animation.Share - MathF.Floor(animation.Share) : MathF.Min(animation.Share, 1);
    }

    /// <summary>Returns the pose to draw. Near people are interpolated between two frames.</summary>
    public PoseAt At(in AnimationStateComponent animation, int figure, bool isNear)
    {
        var track = tracks[figure][(int)animation.Move];
        var frame = FrameOf(track, animation.Share, out var between);
        if (animation.Change < 1)
            return Poses.At(animation.LastFrame, frame, animation.Change * animation.Change * (3 - 2 * animation.Change));
        return isNear && track.IsLooping ? Poses.At(frame, frame + 1 == track.First + track.Count ? track.First : frame + 1, between)
            : Poses.At(frame);
    }

    static int FrameOf(in Track track, float share, out float between)
    {
        var at = share * track.Count;
        var frame = Math.Min((int)at, track.Count - 1);
        between = at - frame;
        return track.First + frame;
    }

    /// <summary>Frames of a movement. <c>Way</c> is the distance in metres that the body covers in one round.</summary>
    readonly record struct Track(int First, int Count, float Length, float Way, bool IsLooping, int FirstPicture, int Pictures)
    {
        /// <summary>Frames from which the pictures for distant people are made. Movements other than steps have only one.</summary>
        internal IEnumerable<int> PicturedFrames
        {
            get
            {
                for (var i = 0; i < Pictures; i++)
                    yield return First + (Pictures > 1 ? i * Count / Pictures : IsLooping ? 0 : Count - 1);
            }
        }
    }
}
