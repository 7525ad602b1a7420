namespace Quenvar.Lirra.Server;

/// <summary>What every action and feature of the server works with. All of it is for use inside a transaction.</summary>
abstract class ServerRules
{
    internal LocalServer Server { get; set; } = null!;
    protected Documents Documents => Server.Documents;
    protected GameData GameData => Server.Content.Data;

    /// <summary>The source of every draw, so that a seed repeats them. Not for ids or secrets.</summary>
    protected Random Chance => Server.Chance;

    protected DateTime Now => Server.Clock.Now;
    protected DateTime Today => GameData.GetDayStart(Now);
    protected DateTime Tomorrow => Today.AddDays(1);
    protected DateTime ThisWeek => GameData.GetWeekStart(Now);
    protected DateTime NextWeek => ThisWeek.AddDays(7);

    protected T Feature<T>() where T : ServerFeature => Server.Features.Get<T>();

    /// <summary>Another player's account, brought to the present. To only read one, <see cref="Documents"/> is cheaper.</summary>
    protected Account? FindAccount(string playerID) =>
        Documents.Find<Account>(playerID) is { } found ? Server.Features.CatchUp(found) : null;

    /// <summary>Tells every <see cref="IListener{TDeed}"/> what a player did. Call it once the account shows the change.</summary>
    protected void Report<TDeed>(Account player, TDeed deed) where TDeed : Deed => Server.Features.Report(player, deed);

    /// <summary>Sends an event once the transaction is stored, if the player is signed in. It arrives before the action's reply.</summary>
    protected void Push(Account player, string name, object payload) => Server.Push(player.ID, name, payload);

    /// <summary>Gives rewards and lists them in the reply, which also gets the updated user.</summary>
    protected TReply Grant<TReply>(Account player, IEnumerable<RewardData> rewards, TReply reply) where TReply : RewardResponseData
    {
        Feature<Grants>().Give(player, rewards, reply);
        return reply;
    }

    /// <summary>Takes campaign energy, or refuses the action.</summary>
    protected void SpendEnergy(Account player, int amount)
    {
        player.IsBuying = true;
        if (!player.Data.User.SpendEnergy(amount, GameData, Now))
            throw new Refused(ErrorCode.BadRequest, "refused/not-enough-energy");
        Report(player, new EnergySpent(amount));
    }

    /// <inheritdoc cref="Mail.Send"/>
    protected void SendMail(Account player, params IReadOnlyList<PlayerInboxItem> messages) => Feature<Mail>().Send(player, messages);

    /// <summary>1 outside a lucky hour.</summary>
    protected int GetLuckyMultiplier(LuckyHourType type, NPC? npc = null) => GameData.GetLuckyMultiplier(type, Now, npc);

    /// <summary>The rows of a <see cref="ServerTableAttribute"/> table.</summary>
    protected IReadOnlyList<TRow> Table<TRow>() => (TRow[])Server.Content.Tables.Read(typeof(TRow));
}
