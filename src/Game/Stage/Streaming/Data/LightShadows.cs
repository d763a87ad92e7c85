namespace Veyra.World.Streaming;

public enum LightShadows
{
    None,
    Hard,
    Soft,
}
