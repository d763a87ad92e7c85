/*
 * Lets callers read a position without knowing which data type holds it.
 */
namespace Veyra.Stage.Entities;

public interface IPosition
{
    Vector3 Position { get; }
}
