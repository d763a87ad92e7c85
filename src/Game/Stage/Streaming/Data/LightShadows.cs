/*
 * Shadow mode of a light; tiles contain the numbers, so the order is fixed.
 */
namespace Veyra.Stage.Streaming;

public enum LightShadows
{
    None,
    Hard,
    Soft,
}
