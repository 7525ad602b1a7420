namespace Quenvar.Lirra.Analytics;

/// <summary>Reports how far a player gets in the tutorial.</summary>
public sealed class LirraAnalyticsTutorial : BaseLirraAnalyticsModule<LirraAnalyticsTutorial>
{
    public void LogCheckPointStarted(TutorialSetType set, TutorialCheckpoint checkpoint) =>
        LogCheckpoint("tutorialCheckpointStarted", set, checkpoint);

    public void LogCheckpointPassed(TutorialSetType set, TutorialCheckpoint checkpoint) =>
        LogCheckpoint("tutorialCheckpointPassed", set, checkpoint);

    public void LogTutorialEnded() => Log("tutorialEnded");
    public void LogFinishedCharacterCreation() => Log("finishedCharacterCreation");
    public void LogFirstFreeBattleStart() => Log("firstFreeBattleStarted");

    static void LogCheckpoint(string eventName, TutorialSetType set, TutorialCheckpoint checkpoint) =>
        Log(eventName, () => [("tutorialSet", set.Value), ("tutorialCheckpoint", checkpoint.Value)]);
}
