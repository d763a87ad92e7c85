namespace Content;

/// Cooks the files of one kind. A step keeps nothing between two files, since it cooks several at once.
public interface IStep
{
    /// How the names of its files end, for instance ".png". The longest ending wins.
    string[] Endings { get; }

    /// Raise it when the same file would now give something else: all are cooked again.
    int Version { get; }

    void Cook(SourceFile file, IOutput output);
}
