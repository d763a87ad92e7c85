using System.Numerics;
using Engine.Animation;
using Engine.Drawing;

namespace Veyra.Play.Tips;

/// <summary>Timeline clip that shows a small moving picture. It plays to its end even if the clip is shorter.</summary>
public sealed class ShowVideoAsset : TimelineClipAsset
{
    public Texture videoClip = Texture.Missing;

    /// <summary>Width and height of the moving picture in pixels.</summary>
    public Vector2 size = new(480, 270);

    /// <summary>Distance from the left and top edge in percent of the screen.</summary>
    public Vector2 position;

    public float seconds = 6;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new ShowVideoClip(this);

    sealed class ShowVideoClip(ShowVideoAsset asset) : TimelineBehaviour
    {
        public override void OnClipStart() => MuiUtil.PlayVideo(asset.videoClip, asset.seconds, asset.position, asset.size);
    }
}
