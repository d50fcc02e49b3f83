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

    public async Task Run(IStoryTeller teller)
    {
        for (string? block = Beginning; block != null;)
            block = await Run(Blocks[block], teller);
    }

    static async Task<string?> Run(List<StoryCommand> commands, IStoryTeller teller)
    {
        foreach (StoryCommand command in commands)
        {
            if (await command.Execute(teller) is { } next)
                return next;
        }
        return null;
    }
}

/// <summary>Who shows a flowchart to the player.</summary>
public interface IStoryTeller
{
    /// <summary>Ends when the player has read it.</summary>
    Task Say(string who, string text);
    /// <summary>The place of the answer that he chooses.</summary>
    Task<int> Ask(IReadOnlyList<string> answers);
    Task Move(string who, string motion, float seconds);
    /// <summary>Somebody comes up from below, and goes.</summary>
    Task Surface(AssetRef picture, Vector2 place);
}

public abstract class StoryCommand
{
    /// <summary>Gives the block to go on with, or null for the next command.</summary>
    public abstract Task<string?> Execute(IStoryTeller teller);
    public virtual IEnumerable<string> LeadsTo => [];

    /// <summary>It may name {Foe}, who felled the hero in the last battle.</summary>
    protected static string TextOf(LocalizedString text)
    {
        TextTables texts = Host.Current.Texts;
        return text.Of(texts, ("Foe", Content.Enemies.Find(Account.Instance.LastFoe)?.Name.Of(texts)));
    }
}
