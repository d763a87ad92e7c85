/*
 * Reads the blocks of the schema files into tables of messages and enums and a list of services.
 * The constructor works in three steps: it registers the names, lets each message read its fields,
 * and then reads the commands. The order matters, because a message can be named before its own
 * block has been reached.
 */
using Generators.Schema;

namespace Generators.Protocol;

/// <summary>The protocol's schema files. They are read together, because messages refer to each other across files.</summary>
sealed class ProtocolSchema
{
    public ProtocolSchema(SchemaBlock[] blocks)
    {
        var place = "";
        var keepsLastUnknown = false;
        foreach (var block in blocks)
        {
            // The file is the part of Place before the first '('. 'unknown last' holds for the
            // messages behind it in the same file, so the flag is reset when the file changes, and
            // the blocks of one file must follow one another.
            var file = block.Place.Substring(0, block.Place.IndexOf('('));
            if (file != place)
            {
                place = file;
                keepsLastUnknown = false;
            }
            switch (block.Kind)
            {
                case "unknown" when block.Name == "last":
                    keepsLastUnknown = true;
                    break;
                case "message" or "union":
                    CheckNew(block);
                    Messages.Add(block.Name, new MessageSchema(block, keepsLastUnknown));
                    break;
                case "enum":
                    CheckNew(block);
                    Enums.Add(block.Name, block);
                    break;
                // These wait until all messages are known. They skip CheckNew, because the
                // requests and pushes of a service share its name.
                case "requests" or "pushes":
                    break;
                default:
                    throw block.Fault($"'{block.Kind}' opens no block; message, union, enum, requests, pushes and 'unknown last' do.");
            }
        }
        foreach (var message in Messages.Values)
            message.ReadFields(this);
        foreach (var block in blocks)
            ReadCommands(block);
    }

    public Dictionary<string, MessageSchema> Messages { get; } = [];

    public Dictionary<string, SchemaBlock> Enums { get; } = [];

    public List<ServiceSchema> Services { get; } = [];

    public string Message(SchemaEntry entry, int index) =>
        Messages.ContainsKey(entry[index]) ? entry[index] : throw entry.Fault($"no schema file has a message '{entry[index]}'.");

    void CheckNew(SchemaBlock block)
    {
        if (Messages.ContainsKey(block.Name) || Enums.ContainsKey(block.Name))
            throw block.Fault($"there is another '{block.Name}' already.");
    }

    void ReadCommands(SchemaBlock block)
    {
        if (block.Kind is not ("requests" or "pushes"))
            return;
        var service = Services.Find(known => known.Name == block.Name);
        if (service == null)
            Services.Add(service = new ServiceSchema(block.Name));
        // The set covers one block, so a request and a push of the same service may have the same
        // number.
        var commands = new HashSet<int>();
        foreach (var entry in block.Entries)
        {
            if (!commands.Add(entry.Integer(1)))
                throw entry.Fault($"the {block.Kind} of {block.Name} have the number {entry[1]} twice.");
            if (block.Kind == "requests")
                service.Requests.Add(new RequestSchema(entry, this));
            else
                service.Pushes.Add(new PushSchema(entry, this));
        }
    }
}
