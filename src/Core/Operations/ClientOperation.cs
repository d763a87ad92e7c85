/*
 * Holds one recorded operation; a parameter of 0 counts as present, only null means none.
 */
namespace Core;

public readonly record struct ClientOperation(ClientOperationEnum operation, int? parameter = null)
{
    public bool HasParameter => parameter.HasValue;
}
