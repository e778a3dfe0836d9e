package com.vaku.chatservice.model;

public class LanguageItem {
    public String key, langValue;
}
