/*
 * Checks two requests sent straight to an in-process TestServer: redeeming a code and sending
 * feedback. Players come from Register, and Link turns a guest into one who may redeem. The tests
 * move server.Now by hand, so limits that run out with time need no waiting.
 */
using Quenvar.Lirra.Server;

namespace Quenvar.Tests;

public sealed class SettingsServerTests
{
    [Fact]
    public void A_code_gives_once_and_only_to_a_linked_player()
    {
        using var server = new TestServer();
        var player = server.Register();
        var before = player.Data.Inbox.Count;
        // A guest is turned away before the code itself is judged, or "nonsense" would give
        // Invalid.
        Assert.Equal(RedeemFailedStatus.FailureGuest, Refusal(player, "nonsense"));
        Link(player).TakePushed<InboxMessageEvent>(InboxMessageEvent.ActionName);

        // Blanks around the code and its case must not count, so "FIRSTFIRE" below is the same
        // code and a duplicate.
        player.Ask(new RedeemCodeRequest("  firstFire "));
        var message = Assert.Single(player.TakePushed<InboxMessageEvent>(InboxMessageEvent.ActionName)).AddedMessage!;
        Assert.Equal((InboxTag.Redeem, 2, server.Now.AddDays(30)), (message.Tag, message.Rewards.Length, message.EndDate));
        Assert.Equal(RedeemFailedStatus.Duplicated, Refusal(player, "FIRSTFIRE"));
        Assert.Equal(RedeemFailedStatus.Expired, Refusal(player, "lastwinter"));
        Assert.Equal(before + 1, player.Data.Inbox.Count);
        Assert.DoesNotContain("FIRSTFIRE", System.Text.Encoding.UTF8.GetString(server.Server.Content.Json));
    }

    [Fact]
    public void Ten_guesses_in_a_row_bar_one_player()
    {
        using var server = new TestServer();
        var (guesser, other) = (Link(server.Register()), Link(server.Register()));
        for (var i = 0; i < 10; i++)
            Assert.Equal(RedeemFailedStatus.Invalid, Refusal(guesser, $"guess{i}"));
        // SOUP is a good code, as the other player shows, so this refusal comes from the ten
        // misses and holds for the guesser alone.
        Assert.Equal(RedeemFailedStatus.BadRequest, Refusal(guesser, "SOUP"));
        other.Ask(new RedeemCodeRequest("SOUP"));
        server.Now += TimeSpan.FromHours(1);
        guesser.Ask(new RedeemCodeRequest("SOUP"));
    }

    [Fact]
    public void Feedback_is_bounded_and_can_be_read_while_the_server_runs()
    {
        using var server = new TestServer();
        var player = server.Register();
        foreach (var (stars, message) in new[] { (0, "a"), (6, "a"), (3, ""), (3, " "), (3, new string('a', 301)) })
            player.Refused(new SendAppFeedbackRequest(stars, message));
        for (var stars = 1; stars <= 5; stars++)
            player.Ask(new SendAppFeedbackRequest(stars, new string('a', 300)));
        player.Refused(new SendAppFeedbackRequest(5, "a sixth"));
        server.Now += TimeSpan.FromDays(1);
        // The line break, the escape character and the direction mark each become one space, which
        // gives "one two [2J " on a single line.
        player.Ask(new SendAppFeedbackRequest(2, "one\ntwo\u001b[2J\u202e"));

        var all = Feedback.ReadAll(server.Folder);
        Assert.Equal((6, player.ID), (all.Count, all[^1].PlayerID));
        Assert.EndsWith(": one two [2J ", all[^1].ToLine());
    }

    static TestPlayer Link(TestPlayer player) => player.Edit(account => account.Data.User.PublisherID = $"social-{account.ID}");
    static RedeemFailedStatus Refusal(TestPlayer player, string code) => (RedeemFailedStatus)player.Refused(new RedeemCodeRequest(code));
}
