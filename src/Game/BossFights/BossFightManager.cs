using Quenvar.Lirra.Match;

namespace Quenvar.Lirra.BossFights;

/// <summary>A boss of the current set, and what he has left.</summary>
public sealed record BossInfo(int Id, BossData? AIData)
{
    public int CurrentHP { get; internal set; }
}

/// <summary>The player's side of his clan's boss fight: its bosses, his attempts, and the last battle.</summary>
public sealed class BossFightManager
{
    public event Action? CurrentEventUpdated;
    public event Action? BattleAttemptUpdated;

    public BossFightInfo? CurrentEventInfo { get; private set; }
    public BossFightGameData? CurrentEventData { get; private set; }
    public IReadOnlyList<BossInfo> CurrentBossArray { get; private set; } = [];

    /// <summary>The one who is fought, or was fought last.</summary>
    public BossInfo? CurrentBoss { get; private set; }
    public BossFightBattleResult? CurrentBattleResult { get; private set; }
    public int ClanScore { get; private set; }

    /// <summary>Those that are left.</summary>
    public int BattleAttempt { get; private set; }

    /// <summary>The boss fight opens by itself as soon as there is a main menu.</summary>
    public bool IsAutoOpenDialog { get; set; }

    public BossInfo? GetBossDataById(int id) => CurrentBossArray.FirstOrDefault(boss => boss.Id == id);

    /// <summary>Asks how the clan stands; <see cref="CurrentEventUpdated"/> tells when it is known.</summary>
    public void SendGetInfoRequest() => CurrentPlayer.Send(new RequestBossFightInfo(), response =>
    {
        if (!response.IsSuccess)
        {
            LirraDialogHelper.ShowResponseError(response);
            return;
        }
        CurrentEventInfo = response.ModelData.BossInfo;
        ClanScore = response.ModelData.ClanRecord?.ClanScore ?? 0;
        if (CurrentEventInfo is { } info)
        {
            CurrentEventData = GameData.Current.GetBossFightGameDataByID(info.BossEventID);
            CurrentBossArray = [.. info.BossRemainingHPDict.Select(boss => new BossInfo(boss.Key, GameData.Current.GetBossDataByAINumber(boss.Key)) { CurrentHP = boss.Value })];
            BattleAttempt = info.BattleAttempt;
        }
        CurrentEventUpdated?.Invoke();
        BattleAttemptUpdated?.Invoke();
    });

    /// <summary>Fights a boss of the current set, if the server agrees.</summary>
    public void EnterBattle(int id)
    {
        if (GetBossDataById(id) is not { } boss)
            return;
        CurrentBoss = boss;
        var overlay = LoadingOverlay.Show(DialogManager.Instance);
        CurrentPlayer.Send(new RequestBossFightStartBattle(id), response =>
        {
            overlay.Dispose();
            if (!response.IsSuccess)
            {
                LirraDialogHelper.ShowResponseError(response);
                return;
            }
            boss.CurrentHP = response.ModelData.BossRemainingHP;
            BattleController.Instance.StartBossFightFlow();
        });
    }

    /// <summary>A battle has ended.</summary>
    public void UpdateData(EndBossFightMatchData data)
    {
        CurrentBattleResult = data.BattleResult;
        ClanScore = data.ClanTotalScore;
        if (GetBossDataById(data.BattleResult.AiNumber) is { } boss)
            boss.CurrentHP = data.BattleResult.RemainingHP;
        if (BattleAttempt == data.BattleAttempt)
            return;
        BattleAttempt = data.BattleAttempt;
        BattleAttemptUpdated?.Invoke();
    }
}
