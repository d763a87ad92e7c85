/*
 * Lists the shadow kinds, from None at 0 to Soft at 2.
 */
namespace Veyra.WorldScene;

public enum LightShadows
{
    None,
    Hard,
    Soft,
}
