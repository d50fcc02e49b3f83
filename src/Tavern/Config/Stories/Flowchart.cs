namespace Vornhald.Config;

/// <summary>
/// A conversation or a small scene, in blocks of commands that run one after the other. It begins with the block "Main" and
/// ends where a block leads nowhere.
/// </summary>
public sealed class Flowchart
{
    public const string Beginning = "Main";

    /// <summary>A guest doesn't tell it a second time.</summary>
    public bool Once;
    public Dictionary<string, List<StoryCommand>> Blocks = [];

    /// <summary>Names of blocks that something leads to, but that aren't there.</summary>
    public IEnumerable<string> Lost => Blocks.Values.SelectMany(static block => block).SelectMany(static command => command.LeadsTo)
        .Append(Beginning).Where(name => !Blocks.ContainsKey(name));

    /// <param name="show">Ends when the player has seen it, and gives the place of the answer that he has chosen, if there were any.</param>
    public async Task Run(Func<StoryCommand, Task<int>> show)
    {
        for (string? block = Beginning; block != null;)
            block = await Run(Blocks[block], show);
    }

    static async Task<string?> Run(List<StoryCommand> commands, Func<StoryCommand, Task<int>> show)
    {
        foreach (StoryCommand command in commands)
        {
            if (command.Execute(await show(command)) is { } next)
                return next;
        }
        return null;
    }
}

/// <summary>A step of a flowchart: something to be shown, to be done, or both.</summary>
public abstract class StoryCommand
{
    /// <summary>What follows from it once it has been shown. Gives the block to go on with, or null for the next command.</summary>
    public virtual string? Execute(int answer) => null;
    public virtual IEnumerable<string> LeadsTo => [];
}
