using Tests.Accounts;

namespace Bench;

/// <summary>A year of evenings in the tavern: what was on, and what came of it for somebody who is there on so many days a week.</summary>
static class Year
{
    public static int Print(string[] words)
    {
        int daysAWeek = words is [] ? 5 : words is [string word] && int.TryParse(word, out int days) && days is > 0 and <= 7 ? days
            : throw new WrongWordException("On how many days a week is he there, from 1 to 7?");
        var year = new PlayedDays();
        year.Play(DateTime.Today, 365, day => day % 7 < daysAWeek);
        Console.WriteLine($"{year.Days} days in {year.Weeks} weeks, {year.Chests} chests of a week");
        foreach (PlayedDays.Run run in year.Runs)
        {
            string until = run.Closed is { } closed ? $"{closed:yyyy-MM-dd}" : "still on";
            Console.WriteLine($"{run.Record.Key,-14}{run.Opened:yyyy-MM-dd}  {until,-10}  there on {run.Days.Count,2} days"
                + (run.Record is Vornhald.PlayerData.PassOverSeaData season ? $", level {season.NowLevel}" : "") + (run.Rewards > 0 ? $", {run.Rewards} rewards"
                : ""));
        }
        year.Mistakes.ForEach(Console.Error.WriteLine);
        return year.Mistakes.Count;
    }
}
