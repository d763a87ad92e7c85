namespace Veyra.World.Entities;

public interface IPosition
{
    Vector3 Position { get; }
}
