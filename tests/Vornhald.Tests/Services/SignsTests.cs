using Vornhald.Services;

namespace Tests.Services;

/// <summary>Fixed texts, so that client and built-in server can't share a mistake.</summary>
public sealed class SignsTests
{
    static readonly Signs signs = new(new SigningKeys());

    public static TheoryData<string, string> Cases => new()
    {
        {
            signs.Channel(new("google"), new(0, new() { UpdateUrl = "https://u", LatestVersionCode = "1.2" }, null)),
            "50CCF9E59F413506635D5223560FDA55"
        },
        { signs.Channel(new("google"), new(3, null, null)), "B51A396F8692245D50919312443AF835" },
        { signs.MailRequest(new(10, "c", "google", null)), "6EB704091D4FC0E88C4DEB6B3CD78E32" },
        {
            signs.MailReply(new(10, "c", "google", null), new(0, [new() { Id = 4294967297, Title = "海", InvalidTime = 5 }], null)),
            "B83B635CCDCE3AA940C2480238B7A47E"
        },
        { signs.Ban(new("c", "d"), new(0, "三个字", 7, 60, null)), "0CACF24FFB183F6BEF447B22F98C0844" },
        { signs.Ban(new("c", "d"), new(0, null, 0, 0, null)), "6D5F0901FB67FB22FB679ACD4A59BF3B" },
        { signs.Activity(new("google"), new(0, null, null)), "CA0BE195C8271058F3E4FE83DE69E1FC" },
        { signs.UserUpload(new("u", "小明", null, null)), "9327B2D8BC8298E2D8AB4488CF8899F8" },
        { signs.CloudRequest(new("c", "g", "", "1.0", null)), "CE0FB02F474FB4398EA33C5007475D6F" },
        { signs.CloudReply(new("c", "g", "", "1.0", null), new(3, null, null)), "765BC8A02350658FEF67041B01083C97" },
        { signs.GiftReply("海", "1.0", new(0, "", "[]", null)), "BF8C13FEEC8BA4673B73E4F3AC3F58B7" },
        { signs.PhoneRequest("1"), "028EF9BF71C4E578FCB3246603804D59" },
        { signs.PhoneCheck("1", "2"), "78EAB337737121AADBF87880271B5A36" },
        { signs.UserReply(new("u"), new(0, null, null)), "E0CFAFB0D681C9CA4955BEE98F988C86" },
    };

    [Theory, MemberData(nameof(Cases))]
    public void Signs_are_what_servers_expect(string sign, string expected) => Assert.Equal(expected, sign);
}
