/*
 * Names another type and whether the order is after it.
 */
namespace Engine.Entities;

interface IOrder
{
    Type Other { get; }

    bool IsAfter { get; }
}
