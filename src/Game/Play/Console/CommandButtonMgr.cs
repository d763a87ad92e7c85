using Engine.Interface;

namespace Veyra.Play.Console;

/// <summary>Shows the console's commands by category. A command's button writes the command into the text field.</summary>
public sealed class CommandButtonMgr(MScrollView tagScrollView, MScrollView cmdScrollView, MTextField textField, MLabel detailLabel)
{
    public const string CmdPrefix = "/ke* gm ";

    /// <summary>
    /// Commands by category, in the order in which they were added. The inner key is the command's name followed by its id.
    /// </summary>
    readonly Dictionary<string, OrderedDictionary<string, CommandStruct>> cmdDict = [];

    /// <summary>Adds a command. Does nothing if the category already has one with the same name and id.</summary>
    public void AddCommand(string cmd, string category, string description, string argsSample, string detail, string id)
    {
        if (!cmdDict.TryGetValue(category, out var commands))
        {
            cmdDict[category] = commands = [];
            var button = new CommandCategoryButton { Category = category, Text = category };
            button.AddClass("filter");
            button.onClick = () => ShowCommands(button);
            tagScrollView.AddElement(button);
        }
        commands.TryAdd(cmd + id, new CommandStruct(cmd, argsSample, description, detail));
    }

    public void ShowFirst()
    {
        if (tagScrollView.Walk().OfType<CommandCategoryButton>().FirstOrDefault() is { } first)
            ShowCommands(first);
    }

    void ShowCommands(CommandCategoryButton chosen)
    {
        foreach (var other in tagScrollView.Walk().OfType<CommandCategoryButton>())
            other.selected = other == chosen;
        detailLabel.Text = "";
        foreach (var old in cmdScrollView.Walk().OfType<MButton>().ToArray())
            cmdScrollView.RemoveElement(old);
        foreach (var command in cmdDict[chosen.Category].Values)
        {
            var button = new MButton();
            button.AddClass("choice");
            button.Add(new MLabel { Text = command.Description });
            button.onClick = () => Write(command);
            cmdScrollView.AddElement(button);
        }
    }

    void Write(CommandStruct command)
    {
        textField.Value = CmdPrefix + command.Command + " " + command.Sample;
        detailLabel.Text = command.Detail;
        textField.Focus();
    }
}
