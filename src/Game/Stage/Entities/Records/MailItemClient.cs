/*
 * Pairs an item ID with its count for a mail's attachments.
 */
namespace Veyra.Stage.Entities;

public readonly record struct MailItemClient(int ItemId, int Count);
