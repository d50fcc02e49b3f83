namespace Vornhald.Services.Local;

/// <summary>The neighbours write: each start of the game brings the next letter.</summary>
sealed class PostOffice
{
    static readonly (string From, string Text, string Gifts)[] letters =
    [
        ("Marlo", "Welcome", """[{ "$type": "CoinRewardConfig", "RewardCoin": 500 }]"""),
        ("Odette", "Sky", """[{ "$type": "PropRewardConfig", "PropGuid": "a67e9c1d-3831-534d-8707-5a4489dcc81d", "Count": 3 }]"""),
        ("Pim", "Fish", """[{ "$type": "PetExpItemRewardConfig", "PetExpGuid": "a5897aa6-3308-535f-a40d-0da4c792ecf2", "Count": 6 }]"""),
        ("Quill", "Gull", """[{ "$type": "PetRewardConfig", "PetGuid": "948c4f4a-c6c7-56f4-b5ff-0fa03635a48b" }]"""),
    ];

    /// <summary>The number of the letter that each player gets today.</summary>
    readonly Dictionary<string, long> today = [];

    public List<MailInfo> Bring(ValidMailRequest request)
    {
        string client = request.ClientId ?? "";
        if (!today.TryGetValue(client, out long number))
            today[client] = number = Math.Max(0, request.RecievedId) + 1;
        if (request.RecievedId >= number || number > letters.Length)
            return [];
        (string from, string text, string gifts) = letters[number - 1];
        return
        [
            new()
            {
                Id = number,
                From = from,
                To = request.ClientId,
                Channel = request.Channel,
                Title = "L@Mail." + text,
                Content = $"L@Mail.{text}Text",
                CreateTime = DateTimeOffset.UtcNow.ToUnixTimeSeconds(),
                InvalidTime = DateTimeOffset.UtcNow.AddDays(60).ToUnixTimeSeconds(),
                ExtraInfo = gifts,
            },
        ];
    }
}
