/*
 * Pairs an item id with a count, unchangeable and compared by value.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public readonly record struct MailItemClient(int ItemId, int Count);
