namespace Vornhald.Services.Local;

/// <summary>The neighbours write: each start of the game brings the next letter.</summary>
sealed class PostOffice
{
    const int DaysKept = 60;

    /// <summary>The number of the letter that each player gets today.</summary>
    readonly Dictionary<string, long> today = [];

    public List<MailInfo> Bring(ValidMailRequest request)
    {
        string client = request.ClientId ?? "";
        if (!today.TryGetValue(client, out long number))
            today[client] = number = Math.Max(0, request.RecievedId) + 1;
        IReadOnlyList<LetterConfig> letters = Database.Get<LetterDatabase>().Values;
        if (request.RecievedId >= number || number > letters.Count)
            return [];
        LetterConfig letter = letters[(int)number - 1];
        long now = TrustedClock.UtcNow.ToUnixTimeSeconds();
        return
        [
            new()
            {
                Id = number,
                From = letter.From,
                To = request.ClientId,
                Channel = request.Channel,
                Title = "L@" + letter.Name.Key,
                Content = "L@" + letter.Desc.Key,
                CreateTime = now,
                InvalidTime = now + DaysKept * 86400,
                ExtraInfo = RewardText.Write([letter.Gift!]),
            },
        ];
    }
}
