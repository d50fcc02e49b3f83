namespace Vornhald.UI;

/// <summary>Pictures that texts call by a short name. All others are icons of that name, or stand there with their address.</summary>
static class InlineSprites
{
    static readonly Dictionary<string, string> addresses = new()
    {
        ["purpleEye"] = "ui/icons/violet",
        ["ticket"] = "items/ticket",
        ["pureEyeBall"] = "ui/icons/clear",
        ["proofOfHeroes"] = "items/proof",
        ["passToken"] = "items/proof",
    };

    public static string Find(string name) => addresses.GetValueOrDefault(name) ?? (name.Contains('/') ? name : "ui/icons/" + name);
}
