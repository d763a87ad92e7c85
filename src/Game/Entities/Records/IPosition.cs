/*
 * Lets a reader get a position without knowing its owner.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public interface IPosition
{
    Vector3 Position { get; }
}
