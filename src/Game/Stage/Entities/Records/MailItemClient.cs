namespace Veyra.World.Entities;

public readonly record struct MailItemClient(int ItemId, int Count);
