using System.Numerics;
using Engine.Animation;
using Engine.Drawing;

namespace Veyra.Play.Tips;

/// A small moving picture over the screen. It goes on to its own end, whatever the clip does.
public sealed class ShowVideoAsset : TimelineClipAsset
{
    public Texture videoClip = Texture.Missing;

    /// In pixels, and from the left and the top in percent of the screen.
    public Vector2 size = new(480, 270), position;

    public float seconds = 6;

    public override TimelineBehaviour CreateBehaviour(TimelinePlayer player) => new ShowVideoClip(this);

    sealed class ShowVideoClip(ShowVideoAsset asset) : TimelineBehaviour
    {
        public override void OnClipStart() => MuiUtil.PlayVideo(asset.videoClip, asset.seconds, asset.position, asset.size);
    }
}
