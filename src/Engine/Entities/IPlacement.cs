/*
 * Read from a system's attributes to find the group it joins.
 */
namespace Engine.Entities;

interface IPlacement
{
    Type Group { get; }

    Place Place { get; }
}
